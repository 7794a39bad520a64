import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { TestServer } from '../../family/test_server';
import { preferences } from '../../platform/preferences';
import { appRouter } from '../../shell/router/router';
import { MomentHistory } from '../history/moment_history';
import { getHistoryKeys } from './history_keys';
import { PublishMomentWidget } from './publish_moment_widget';

test.each([
  ['快速查看', true, [['/flarn/momentGalleryPage', { family_id: '1' }]]],
  ['关闭', false, []],
])('after "%s" the user is told only of later moments', async (button, isActionUsed, pages) => {
  new TestServer();
  const open = vi.spyOn(appRouter, 'pushWithParams').mockReturnValue();
  const keys = getHistoryKeys('1');
  const answer = (last_his_time: number, text?: string) => {
    const notice = { notice_type: 1002, pos_id: '1', body: { last_his_time, text } };
    PublishMomentWidget.addcustomParameters({ familyId: '1', momentRes: notice });
    return PublishMomentWidget.noticeChange(notice, '1');
  };
  answer(5);
  answer(7, '家人发布了1条以前的记录');
  const widget = answer(9, '家人发布了2条以前的记录');
  // Until the user has seen the banner, the server is asked for what is new since 5.
  expect(preferences.getString(keys.acknowledged)).toBe('5');

  const quit = vi.fn();
  widget.addQuitActionListener(quit);
  await render(widget.build());
  await expect.element(screen.getByText('家人发布了2条以前的记录')).toBeInTheDocument();
  await screen.getByRole('button', { name: button }).click();
  expect(quit.mock.calls).toEqual([[widget.baseItem, isActionUsed]]);
  expect(open.mock.calls).toEqual(pages);
  expect(MomentHistory.sRank).toBe('5');
  expect(preferences.getString(keys.acknowledged)).toBe('9');
  expect(preferences.getString(keys.isSettled)).toBe('1');
});
