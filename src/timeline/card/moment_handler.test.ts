import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyItem, KidItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { FeedImage, FeedItem, MomentStatus } from '../../moments/feed_item';
import type { Messenger } from '../../platform/channels/messenger';
import { connectTestHost } from '../../platform/test_host';
import { AuthFileFetcher } from '../../shell/network/auth_file_fetcher';
import { MomentHandler } from './moment_handler';

const shareCall = 'POST /1/vog/moment/share';
const url = 'https://album.example/m/1';
const moment = FeedItem.of({
  id: 'm',
  familyId: 'f',
  status: MomentStatus.complete,
  thumbnails: [FeedImage.of({ url: 'https://photos.example/1.jpg' })],
});

let server: TestServer;
let phone: Messenger;
/** What the chat app gets, and the phone's own toasts. */
let cards: Record<string, unknown>[];
let toasts: unknown[];

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  server = new TestServer();
  server.answers[shareCall] = { status: 200, code: 0, data: { moment_share_url: url } };
  phone = connectTestHost();
  phone.handle('zq_account_plugin', () => 'any');
  phone.handle('jux_baseframework_plugin', () => null);
  cards = [];
  toasts = [];
  phone.handle('host', (_method, args) => {
    toasts.push((args as { message: string }).message);
  });
  answerShare(true);
});

function answerShare(result: boolean) {
  phone.handle('jux_share_plugin', (_method, args) => {
    const { callbackId, data } = args as { callbackId: number; data: Record<string, unknown> };
    cards.push(data);
    void phone.call('jux_share_plugin', 'onInvokeCallback', { callbackId, data: { result } });
  });
}

const createFamily = (...names: (string | undefined)[]) =>
  FamilyItem.of({ familyId: 'f', kids: names.map((nickname) => KidItem.of({ nickname })) });

test('a moment is shared with a small picture, and without it if that can not be loaded', async () => {
  const load = vi.spyOn(AuthFileFetcher, 'loadAsync').mockResolvedValue(new Uint8Array([1, 2, 3]));
  await MomentHandler.shareMoment(createFamily('小宝'), moment);
  load.mockRejectedValue(new Error('No picture'));
  await MomentHandler.shareMoment(createFamily('小宝'), moment);

  const card = { title: '来看看小宝的新照片', shareUrl: url, scene: 0 };
  expect(cards).toMatchObject([
    { ...card, thumbData: 'AQID' },
    { ...card, thumbData: '' },
  ]);
  expect(toasts).toEqual([]);
});

test.each([
  { names: ['小宝', '大宝'], title: '来看看宝贝的新照片' },
  { names: [undefined], title: '来看看宝贝的新照片' },
])('for the kids $names the title is $title', async ({ names, title }) => {
  await MomentHandler.shareMoment(
    createFamily(...names),
    FeedItem.of({ id: 'm', status: MomentStatus.complete }),
  );
  expect(cards).toMatchObject([{ title }]);
});

test('the user hears why a moment is not shared', async () => {
  vi.spyOn(AuthFileFetcher, 'loadAsync').mockResolvedValue(undefined);
  await MomentHandler.shareMoment(
    undefined,
    FeedItem.of({ id: 'm', status: MomentStatus.preCreated }),
  );
  server.answers[shareCall] = { status: 403, code: 1 };
  await MomentHandler.shareMoment(undefined, moment);
  expect(cards).toEqual([]);
  server.answers[shareCall] = { status: 200, code: 0, data: { moment_share_url: url } };
  answerShare(false);
  await MomentHandler.shareMoment(undefined, moment);
  await expect
    .poll(() => toasts)
    .toEqual(['记录备份中无法分享，稍后再试~', '分享失败', '分享失败']);
});
