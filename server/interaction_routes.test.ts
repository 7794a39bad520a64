import { expect, test } from 'vitest';
import { openMoments, type Phone, photo } from './test_moments';

const like = 'moment/interactions/like';
const comment = 'moment/interactions/comment';

/** A moment of the mother's, and two who talk about it. */
async function openTalk() {
  const album = await openMoments();
  const { mama, join, create, at, finish, upload, family } = album;
  const oma = await join('13800000002', 'grandma');
  const friend = await join('13800000003', 'friend');
  const card = await create(mama, 'a/1', [photo('a/2')]);
  await finish(mama, card, [{ index: 0, fid: await upload(mama, card, 'a') }]);
  const place = at(card);
  const say = async (phone: Phone, content: string, answered?: string) => {
    const sent = { content, parent_msg: answered ? { store_msg_id: answered } : {} };
    const { data } = await phone.call(`POST ${comment}`, place, sent);
    return data.comments.at(-1).comment_id as string;
  };
  const loadNotices = (phone: Phone, query = {}) =>
    phone.call('GET actinboxs/family/unreadmsgs', { ...family, size: '8', ...query });
  const countNotices = async (phone: Phone) =>
    (await phone.call('GET actinboxs/family/unreadcounts', family)).data;
  return { ...album, oma, friend, card, place, say, loadNotices, countNotices };
}

test('likes and comments are whole in each answer and on the card', async () => {
  const { mama, oma, friend, card, place, load, say, family } = await openTalk();
  const nobody = { type: 'like', count: 0, users: [] };
  expect(await load(card)).toMatchObject({
    interactives: [nobody],
    comments: [],
    last_interaction_time: 0,
  });
  const times: number[] = [];
  const call = async (phone: Phone, method: string, more = {}) => {
    const { status, code, data } = await phone.call(method, { ...place, ...more }, {});
    expect({ status, code }).toEqual({ status: 200, code: 0 });
    times.push(data.last_interaction_time);
    return data;
  };
  await call(oma, `POST ${like}`);
  const liked = await call(friend, `POST ${like}`);
  expect(liked.interactives).toEqual([
    {
      type: 'like',
      count: 2,
      users: [
        { id: oma.account.uid, name: 'grandma' },
        { id: friend.account.uid, name: 'friend' },
      ],
    },
  ]);
  expect((await oma.call(`POST ${like}`, place, {})).data).toEqual(liked);
  await call(oma, `DELETE ${like}`);
  const unliked = await call(friend, `DELETE ${like}`);
  expect(unliked).toMatchObject({ interactives: [nobody], comments: [] });
  expect((await oma.call(`DELETE ${like}`, place, {})).data).toEqual(unliked);

  const first = await say(oma, '真可爱');
  const answer = await say(mama, '谢谢', first);
  const { items } = (await oma.call('GET moment', { ...family, method: 'up' })).data;
  const { comments, last_interaction_time } = items[0];
  expect(comments).toEqual([
    {
      comment_id: first,
      user_id: oma.account.uid,
      user_name: 'grandma',
      message: '真可爱',
      create_time: expect.any(Number),
    },
    expect.objectContaining({ comment_id: answer, comment_ref_id: first }),
  ]);
  times.push(last_interaction_time);

  const refused = await friend.call(`DELETE ${comment}`, { ...place, msg_id: first }, {});
  expect(refused.code).toBe(403);
  await call(mama, `DELETE ${comment}`, { msg_id: first });
  const left = await call(mama, `DELETE ${comment}`, { msg_id: answer });
  expect(left.comments).toEqual([]);
  expect(times).toEqual([...new Set(times)].sort((a, b) => a - b));
  expect(await oma.call(`POST ${comment}`, place, { content: ' ' })).toMatchObject({ code: 400 });
});

test('a comment that is sent again after a lost answer is there once, and told once', async () => {
  const { mama, oma, friend, place, countNotices } = await openTalk();
  const say = async (phone: Phone, client_id?: string) => {
    const { data } = await phone.call(`POST ${comment}`, place, { content: '哈哈', client_id });
    return data.comments.length;
  };
  expect([await say(oma, 'a'), await say(oma, 'a')]).toEqual([1, 1]);
  expect(await countNotices(mama)).toMatchObject({ unread_count: 1 });
  // Others have ids of their own, and older apps none.
  expect([await say(friend, 'a'), await say(oma), await say(oma)]).toEqual([2, 3, 4]);
});

test('whoever has left is still called as the family knew them, until they are back', async () => {
  const { mama, oma, friend, card, family, say, load, join, countNotices } = await openTalk();
  await say(oma, 'a');
  await say(friend, 'b');
  const { data: member } = await oma.call('GET family/member', family);
  await mama.call('DELETE family/members', family, [member]);
  await friend.call('DELETE family/members/quit', family);
  const names = async () =>
    (await load(card)).comments.map(({ user_name }: { user_name: string }) => user_name);
  expect(await names()).toEqual(['grandma', 'friend']);
  expect(await countNotices(mama)).toMatchObject({ from_user_nickname: 'friend' });
  expect(await oma.call('GET family', family)).toMatchObject({ code: 403 });
  await join('13800000002', 'm_grandma');
  expect(await names()).toEqual(['m_grandma', 'friend']);
});

test('strangers neither see nor say anything, and a deleted moment says that it is gone', async () => {
  const { mama, oma, openPhone, place, say, family } = await openTalk();
  const stranger = await openPhone('13800000009');
  const calls = [
    [`POST ${like}`, {}],
    [`DELETE ${like}`, {}],
    [`POST ${comment}`, { content: 'a', parent_msg: {} }],
    [`DELETE ${comment}`, {}],
  ] as const;
  const query = { ...place, msg_id: await say(oma, 'a') };
  for (const [call, sent] of calls) {
    expect(await stranger.call(call, query, sent)).toMatchObject({ code: 403 });
  }
  for (const call of ['unreadcounts', 'unreadmsgs']) {
    const answer = await stranger.call(`GET actinboxs/family/${call}`, { ...family, size: '8' });
    expect(answer.code).toBe(403);
  }
  await mama.call('DELETE moment', place);
  for (const [call, sent] of calls) {
    expect(await oma.call(call, query, sent)).toMatchObject({ code: 51010 });
  }
});

test('nobody writes so much under a moment that its family can no longer load the album', async () => {
  const { friend, place } = await openTalk();
  const content = '米'.repeat(10_000);
  const say = async () => (await friend.call(`POST ${comment}`, place, { content })).code;
  const codes = [];
  for (let i = 0; i < 25; i += 1) codes.push(await say());
  expect([codes[0], codes.at(-1)]).toEqual([0, 400]);
});

test('the author and whoever is answered hear of it, and nobody of themselves', async () => {
  const { mama, oma, friend, card, place, say, listen, ...album } = await openTalk();
  const { loadNotices, countNotices } = album;
  const hear = await listen(mama, oma, friend);
  await oma.call(`POST ${like}`, place, {});
  await mama.call(`POST ${like}`, place, {});
  const first = await say(oma, '真可爱');
  await say(friend, '是的', first);
  expect(await countNotices(mama)).toEqual({
    unread_count: 3,
    from_user_id: friend.account.uid,
    from_user_nickname: 'friend',
    from_user_avatar: 'assets/avatar/unisex.png',
  });
  expect(await countNotices(oma)).toMatchObject({ unread_count: 1 });
  expect(await countNotices(friend)).toEqual({ unread_count: 0 });

  const page = await loadNotices(mama, { size: '2' });
  const [newest, second] = page.data.items;
  expect(page).toMatchObject({
    status: 200,
    data: { items: [{ map: 'comments' }, { map: 'comments' }], likes: {} },
    metadata: { unread_count: 0, is_finish: false },
  });
  const notice = {
    item_id: expect.any(String),
    from_user_id: friend.account.uid,
    from_user_nick_name: 'friend',
    to_user_id: oma.account.uid,
    to_user_nick_name: 'grandma',
    moment_id: card.id,
    images: [expect.objectContaining({ url: expect.stringContaining('/files/') })],
    content: '是的',
    msg_time: expect.any(Number),
    status: 1,
  };
  expect(page.data.comments[newest.id]).toMatchObject(notice);
  const max_pos = String(page.data.comments[second.id].pos);
  const rest = await loadNotices(mama, { max_pos });
  expect(Object.values(rest.data.likes)).toMatchObject([
    { from_user_id: oma.account.uid, item_id: '', content: '赞了你的记录', status: 1 },
  ]);
  expect(rest.metadata).toEqual({ unread_count: 0, is_finish: true });
  expect(await countNotices(mama)).toEqual({ unread_count: 0 });

  await oma.call(`DELETE ${like}`, place, {});
  await oma.call(`DELETE ${comment}`, { ...place, msg_id: first }, {});
  const { data } = await loadNotices(mama);
  expect(data.likes).toEqual({});
  expect(data.comments[second.id]).toMatchObject({ status: 0, content: '评论已删除' });
  await mama.call('DELETE moment', place);
  expect((await loadNotices(mama)).data.items).toEqual([]);
  expect((await loadNotices(oma)).data.items).toEqual([]);

  const senders = (await hear()).map((messages) =>
    messages.flatMap(({ channelId, data }) => {
      if (channelId !== 'vog_im') return [];
      const { send_user_id, extra } = JSON.parse(JSON.parse(data).data.msgs);
      expect(extra).toEqual({ custom_extra: place });
      return send_user_id;
    }),
  );
  const [omaId, friendId] = [oma, friend].map(({ account }) => account.uid);
  expect(senders).toEqual([[omaId, omaId, friendId], [friendId], []]);
});
