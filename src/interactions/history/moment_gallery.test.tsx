import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { TestServer } from '../../family/test_server';
import { afterFrame } from '../../platform/after_frame';
import { takeErrors } from '../../platform/test_errors';
import { ULog } from '../../shell/plugins/ulog';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { MomentGallery } from './moment_gallery';

test('the history loads page by page, and a tap tries again what could not be loaded', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  const server = new TestServer();
  const call = 'GET /1/vog/moment/history';
  const unreadable = { status: 200, data: [{ id: 5 }] };
  const answers = [unreadable, createPage(10, 20), { status: 500 }, createPage(3, 10)];
  server.answers = {
    'GET /1/vog/family/info': { status: 200, data: [] },
    [call]: () => answers.shift(),
  };
  await showTestPage(() => <MomentGallery family_id="7" />);
  const retry = screen.getByText('加载失败！点击重试！');
  await retry.click();
  expect(takeErrors()).toEqual([expect.any(TypeError)]);
  await expect.element(screen.getByText('记录11')).toBeInTheDocument();
  // The end of the list has to be seen going out of sight.
  await afterFrame();
  screen.getByRole('status').element().scrollIntoView();
  await retry.click();
  await expect.element(screen.getByText('没有更多数据了!')).toBeInTheDocument();
  expect(screen.getByRole('article').elements()).toHaveLength(13);
  const ranks = server.requests.filter((request) => request.call === call);
  expect(ranks.map(({ query }) => query.rank)).toEqual([undefined, undefined, '11', '11']);
});

/** Moments with falling ranks. */
function createPage(count: number, firstRank: number) {
  const data = Array.from({ length: count }, (_, index) => {
    const rank = String(firstRank - index);
    return { id: rank, rank, content: `记录${rank}`, publish_time: 1e12 };
  });
  return { status: 200, data };
}
