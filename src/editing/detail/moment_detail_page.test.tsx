import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { TestServer } from '../../family/test_server';
import { MomentControllerManager } from '../../moments/cards/moment_controller_manager';
import { MomentManager } from '../../moments/engine/moment_manager';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { afterFrame } from '../../platform/after_frame';
import { lifecycle } from '../../platform/lifecycle';
import { ULog } from '../../shell/plugins/ulog';
import { momentEditor } from '../../timeline/card/edit_moment';
import { MomentHandler } from '../../timeline/card/moment_handler';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { MomentDetailPage } from './moment_detail_page';

const detailCall = 'GET /1/vog/moment/detail';
const likeCall = 'POST /1/vog/moment/interactions/like';
const commentCall = 'POST /1/vog/moment/interactions/comment';
const like = { type: 'like', count: 1, users: [{ id: '7', name: '妈妈' }] };
const moment = {
  id: 'm',
  family_id: 'f',
  status: MomentStatus.complete,
  content: '会走路了',
  source_info: { id: '8', name: '奶奶' },
  comments: [{ comment_id: 'c', user_id: '8', user_name: '奶奶', message: '真棒' }],
};

let server: TestServer;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  server = new TestServer();
  answerFamily('parent');
  server.answers[detailCall] = succeed(moment);
});

afterEach(() => {
  momentEditor.open = undefined;
});

const succeed = (data: unknown) => ({ status: 200, code: 0, data });
const button = (name: string) => screen.getByRole('button', { name, exact: true });
const toast = screen.getByRole('alert');
const ownLike = screen.getByText('点了赞');

function answerFamily(group_type: string) {
  const family = { family_id: 'f', nickname: '妈妈', group_type };
  server.answers['GET /1/vog/family'] = succeed(family);
}

async function showPage(commentId?: string) {
  await showTestPage(() => <MomentDetailPage familyId="f" momentId="m" commentId={commentId} />);
  await expect.element(screen.getByText('会走路了')).toBeVisible();
}

/** An answer that comes when the test says so, also to a call that is still on its way then. */
function answerLater(call: string) {
  let give: (answer: unknown) => void = () => {};
  server.answers[call] = new Promise((resolve) => (give = resolve));
  return give;
}

const countLikes = () => server.requests.filter(({ call }) => call.endsWith('like')).length;

test('the first like shows at once, goes out once, and is gone when it fails', async () => {
  const time = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000);
  await showPage();
  const answer = answerLater(likeCall);
  await button('赞').click();
  await expect.element(ownLike).toBeVisible();
  time.mockReturnValue(2000);
  await button('赞').click();
  answer({ status: 500 });
  await expect.element(toast).toHaveTextContent('点赞失败请重试');
  await expect.element(ownLike).not.toBeInTheDocument();
  expect(countLikes()).toBe(1);
});

test('the second tap of a double tap does not take the like back', async () => {
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000);
  await showPage();
  server.answers[detailCall] = succeed({ ...moment, interactives: [like] });
  server.answers[likeCall] = succeed({ interactives: [like] });
  await button('赞').click();
  // By then the like has its answer.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await button('赞').click();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(countLikes()).toBe(1);
});

test('an answer that is older than a like does not take it off the page', async () => {
  await showPage();
  const answer = answerLater(detailCall);
  momentNotifier.onMomentEdit('f', FeedItem.fromJson({ ...moment, content: '会跑了' }));
  await expect.element(screen.getByText('会跑了')).toBeVisible();
  const countLoads = () => server.requests.filter(({ call }) => call === detailCall).length;
  await expect.poll(countLoads).toBe(2);
  server.answers[detailCall] = succeed({ ...moment, content: '会跳了', interactives: [like] });
  server.answers[likeCall] = succeed({ interactives: [like] });
  await button('赞').click();
  await expect.element(screen.getByText('会跳了')).toBeVisible();
  answer(succeed(moment));
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(screen.getByText('会跳了')).toBeVisible();
  await expect.element(ownLike).toBeVisible();
});

test('what others have said is then in the timeline, too', async () => {
  await MomentControllerManager.insertCard('f', [FeedItem.fromJson({ ...moment, comments: [] })]);
  await showPage();
  const readCard = () => MomentControllerManager.getCard('f', 'm');
  await expect.poll(readCard).toMatchObject({ comments: [{ message: '真棒' }] });
});

test('the comment of a notice is answered until that has worked', async () => {
  await showPage('c');
  const send = async () => {
    await button('回复 奶奶').click();
    await screen.getByRole('textbox').fill('谢谢');
    await button('发送').click();
  };
  await hearToast('评论失败请重试', send);
  server.answers[commentCall] = succeed({});
  await send();
  await expect.element(button('说点什么')).toBeVisible();
  const sent = server.requests.findLast(({ call }) => call === commentCall);
  expect(JSON.parse(String(sent?.body))).toMatchObject({ parent_msg: { store_msg_id: 'c' } });
});

test('whoever has left the family is told so, and not to try again', async () => {
  server.answers = { 'GET /1/vog/families': succeed([{ family_id: 'other' }]) };
  await showTestPage(() => <MomentDetailPage familyId="f" momentId="m" />);
  await expect.element(screen.getByText('你不是这个家庭的成员')).toBeVisible();
  expect(button('重试').query()).toBeNull();
});

test('the video that the album plays next does not start on this page, too', async () => {
  const thumbnails = [{ index: 0, src_file_type: 3, client_id: 'v' }];
  const videos = [{ index: 0, play_url: '/packages/user/assets/welcome.mp4', length: 10_000 }];
  const card = { ...moment, thumbnails, videos };
  server.answers[detailCall] = succeed(card);
  await showPage();
  const duration = screen.getByText('0:10');
  await expect.element(duration).toBeVisible();
  momentNotifier.onVideoItemShowAutoPlay(FeedItem.fromJson(card), 0);
  await afterFrame();
  await expect.element(duration).toBeVisible();
});

test('whoever looks at a moment hears that somebody else has deleted it', async () => {
  await showPage();
  momentNotifier.onMomentDelete('f', 'm');
  await expect.element(toast).toHaveTextContent('此记录已被删除');
});

test('who may not change the moment can only share it', async () => {
  answerFamily('friend');
  await showPage();
  await expect.element(button('更多')).not.toBeInTheDocument();
  await button('分享').click();
  await expect.element(button('分享朋友圈')).toBeVisible();
  expect(button('删除').query() ?? button('编辑').query()).toBeNull();
});

test('a moment can be shared again by whoever comes back without an answer', async () => {
  const share = vi.spyOn(MomentHandler, 'shareMoment').mockReturnValue(new Promise(() => {}));
  await showPage();
  await button('分享').click();
  await button('分享好友').click();
  await button('分享好友').click();
  expect(share).toHaveBeenCalledOnce();
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await button('分享好友').click();
  expect(share).toHaveBeenCalledTimes(2);
});

test('the menu stays until the editor opens', async () => {
  const open = vi.fn();
  momentEditor.open = open;
  const isBackingUp = vi.spyOn(MomentManager, 'isExistInUploadQueue').mockReturnValue(true);
  await showPage();
  await button('更多').click();
  await hearToast('正在备份，暂不支持编辑', () => button('编辑').click());
  isBackingUp.mockReturnValue(false);
  await button('编辑').click();
  await expect.element(button('编辑')).not.toBeInTheDocument();
  expect(open).toHaveBeenCalledOnce();
});
