/*
 * Follows a backup from the end of its run to the banner, the gallery and the banner's removal.
 * Loading the listener's module is what subscribes it to the run ends and deletions. The test
 * itself takes the part between the notifier and `showSuccessItem`, where the count of earlier
 * moments is decided.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { followDeletion } from '../../moments/engine/moment_copies';
import { MomentManager } from '../../moments/engine/moment_manager';
import { MomentQueueItem } from '../../moments/queue/moment_queue_item';
import { MomentQueueActiveState } from '../../moments/queue/queue_state';
import { connectTestHost } from '../../platform/test_host';
import { appRouter } from '../../shell/router/router';
import { messageCenter } from './message_center';
import { MessageCenterUploadListener } from './message_center_upload_listener';

test('a backup that has published moments gets a banner that opens them', async () => {
  connectTestHost();
  const open = vi.spyOn(appRouter, 'pushWithParams').mockReturnValue();
  const { messageUploadNotifier, showSuccessItem } = MessageCenterUploadListener;
  const stop = messageUploadNotifier.subscribe(({ data }) => showSuccessItem(data.item, 3));
  const end = (familyId: string, active: number, momentList: string[]) =>
    MomentManager.runEnds.notify(
      Object.assign(new MomentQueueItem(familyId), { active, momentList }),
    );
  const { finished, waitFailConfirm } = MomentQueueActiveState;
  // Just the first run gets a banner: the second ended in another state, and the third has
  // published nothing.
  end('1', finished, ['a', 'b']);
  end('2', waitFailConfirm, ['c']);
  end('3', finished, []);
  stop();

  const [widget, ...others] = ['1', '2', '3'].map((id) => messageCenter.currentMessageWidget(id));
  expect(others).toEqual([undefined, undefined]);
  await render(widget?.build());
  await expect.element(screen.getByText('成功发布，其中有3条以前的记录')).toBeInTheDocument();
  await screen.getByRole('button', { name: '快速查看' }).click();
  const params = { moment_list: 'a,b', family_id: '1' };
  expect(open.mock.calls).toEqual([['/flarn/momentGalleryPage', params]]);

  const look = vi.fn(() => messageCenter.currentMessageWidget('1'));
  messageCenter.messageNotifier.subscribe(look);
  // With a deleted, b still keeps the banner up. Once both are gone `isOver` turns true, and the
  // next look drops the banner.
  for (const id of ['a', 'b']) await followDeletion('1', [id]);
  expect(look.mock.results.map(({ value }) => value)).toEqual([widget, undefined]);
});
