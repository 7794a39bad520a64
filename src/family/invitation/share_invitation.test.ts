/*
 * Follows an invitation from the request for its link to the answer that the callback gets, with a
 * TestServer for the network and a test host for the phone's plugins. The share plugin's handler
 * collects each card in `cards`, so a test can look at the texts and decode the picture. Answers
 * for the family and its avatars must be set before `share` is called, because they are fetched
 * while the card is made.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { clipboard } from '../../platform/clipboard';
import { connectTestHost } from '../../platform/test_host';
import { TestServer } from '../test_server';
import { InvitationService } from './invitation_service';

const sending = 'POST /1/vog/family/invitations/by_invite_code';
const family = 'GET /1/vog/family';
const link = 'https://album.example/i/1';

let server: TestServer;
let phone: Messenger;
let cards: Record<string, string>[];

beforeEach(() => {
  server = new TestServer();
  server.answers[sending] = { code: 0, data: { invite_page_url: link } };
  phone = connectTestHost();
  phone.handle('zq_account_plugin', () => 'any');
  for (const name of ['jux_baseframework_plugin', 'zq.flarn.io/userTrack']) {
    phone.handle(name, () => null);
  }
  cards = [];
  answerShare(true);
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

/**
 * The result doesn't come back as the handler's return value: it travels in a call of its own,
 * which must repeat the callbackId of the request to be matched with it.
 */
function answerShare(result: boolean) {
  phone.handle('jux_share_plugin', (_, args) => {
    const { callbackId, data } = args as { callbackId: number; data: Record<string, string> };
    cards.push(data);
    const answer = { callbackId, data: { result } };
    void phone.call('jux_share_plugin', 'onInvokeCallback', answer);
  });
}

/**
 * Resolves only through the callback, so a callback that is never called shows up as a test that
 * times out.
 */
const share = (type: 'CilpBoard' | 'WeChatFriend') =>
  new Promise((callback) => {
    void new InvitationService().invitationShare(type, '5', 'uncle', '舅舅', { callback });
  });

/**
 * The nickname follows the kids' names in the card's content, which gives "a、b、c、d妈妈" in the first
 * test.
 */
const makeFamily = (kids: object[]) => ({ code: 0, data: { nickname: '妈妈', kids } });

/** The colours that a picture has at some places, and its size. */
async function look(base64 = '', places: (readonly [x: number, y: number])[] = []) {
  const picture = await createImageBitmap(await (await realFetch(`data:;base64,${base64}`)).blob());
  const { width, height } = picture;
  const context = new OffscreenCanvas(width, height).getContext('2d');
  context?.drawImage(picture, 0, 0);
  const colours = places.map(([x, y]) => [...(context?.getImageData(x, y, 1, 1).data ?? [])]);
  return { size: [width, height], colours };
}
/**
 * Taken while the module loads, before the first TestServer puts its mock over window.fetch;
 * `look` needs the real one to read a data URL.
 */
const realFetch = window.fetch.bind(window);

/** An avatar of one colour. */
function paint(name: string, colour: string) {
  // Twice as wide as high, so that the size alone tells this picture from the square default
  // avatar.
  const canvas = new OffscreenCanvas(100, 50);
  const context = canvas.getContext('2d');
  if (context) context.fillStyle = colour;
  context?.fillRect(0, 0, 100, 50);
  // A function, since a Response body can be read only once and the blob has to be awaited.
  server.answers[`GET /${name}`] = async () => new Response(await canvas.convertToBlob());
  return { nickname: name, avatar_url: `https://pictures.example/${name}` };
}

test('the card of an invitation names the kids and shows up to three of them', async () => {
  const kids = [paint('a', 'red'), paint('b', 'lime'), paint('c', 'blue'), { nickname: 'd' }];
  server.answers[family] = makeFamily(kids);
  expect(await share('WeChatFriend')).toEqual({ success: true, share_url: link });
  const [card] = cards;
  expect(card).toMatchObject({
    title: '我建了一个a、b、c、d的成长相册，来看看吧',
    content: '来自a、b、c、d妈妈的邀请',
    shareUrl: link,
    pageUrl: link,
  });
  // The middles, the ring that parts the third kid from the first, and a corner.
  const places = [
    [14, 33],
    [24, 15],
    [34, 33],
    [19, 33],
    [1, 1],
  ] as const;
  // Each circle has the radius 14, so the first at [0, 19] has its middle at [14, 33]. The third
  // begins at x = 20; its ring, 3 wide, reaches out to 18.5, and drawing the avatar covers just
  // the inner half. Pixel 19 therefore stays white, though it lies within the first circle.
  expect(await look(card?.thumbData, [...places])).toEqual({
    size: [48, 48],
    colours: [
      [255, 0, 0, 255],
      [0, 255, 0, 255],
      [0, 0, 255, 255],
      [255, 255, 255, 255],
      [0, 0, 0, 0],
    ],
  });
  // The avatars are loaded one after another once the family is known, so the last request is for
  // a resized avatar.
  expect(server.requests.at(-1)?.query).toEqual({ width: '100', height: '100', quality: '60' });
});

// A single picture is encoded in its own size, without circle or ring. The address in the last
// case has no answer, so loading it throws and the default avatar steps in.
test.each([
  ['an own avatar as it is', () => [paint('a', 'red')], [100, 50]],
  ['the default one for none', () => [{}], [100, 100]],
  [
    'the default one for one that is missing',
    () => [{ avatar_url: 'https://a.example/' }],
    [100, 100],
  ],
])('a single kid has %s', async (_, getKids, size) => {
  server.answers[family] = makeFamily(getKids());
  await share('WeChatFriend');
  expect(await look(cards[0]?.thumbData)).toMatchObject({ size });
});

test('the callback comes whatever happens', async () => {
  server.answers[family] = makeFamily([]);
  answerShare(false);
  // A share that the user didn't complete still reports the link, unlike the failures below, which
  // end before there is an answer with one.
  expect(await share('WeChatFriend')).toEqual({ success: false, share_url: link });
  expect(cards).toMatchObject([{ thumbData: '' }]);

  phone.handle('jux_share_plugin', () => {
    throw new Error('No chat app');
  });
  expect(await share('WeChatFriend')).toEqual({ success: false });
  for (const answer of [undefined, { code: 0, data: 7 }]) {
    server.answers[family] = answer;
    expect(await share('WeChatFriend')).toEqual({ success: false });
  }

  const write = vi.spyOn(clipboard, 'writeText').mockResolvedValue();
  expect(await share('CilpBoard')).toEqual({ success: true, share_url: link });
  expect(write).toHaveBeenCalledWith(link);
  write.mockRejectedValue(new Error('Not in front'));
  expect(await share('CilpBoard')).toEqual({ success: false });
  // An empty link counts as no invitation, so the clipboard is not reached.
  for (const answer of [undefined, { code: 0, data: { invite_page_url: '' } }]) {
    server.answers[sending] = answer;
    expect(await share('CilpBoard')).toEqual({ success: false });
  }
});
