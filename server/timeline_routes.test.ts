/*
 * Reads timelines through signed calls, as a phone does, and compares them with the cards that
 * came back at creation. The first test pages through fifty moments while some vanish and one is
 * added. The second follows the banner about moments published long after their date, and the
 * history behind it. The last one checks the limit on a page's size.
 */
import { expect, test } from 'vitest';
import { openMoments, photo } from './test_moments';

test('a timeline is read to its end, each moment once, while it changes', async () => {
  const { mama, family, create, at } = await openMoments();
  const load = async (query: Record<string, string>) =>
    (await mama.call('GET moment', { ...family, ...query })).data;
  expect(await load({ method: 'down' })).toMatchObject({ items: [], clean_cache: true });
  expect((await mama.call('GET moment/check', family)).data).toEqual({ recently_create_time: 0 });

  // Some have the same time, some lie before 1970.
  const times = Array.from({ length: 50 }, (_, i) => Math.trunc(((i * 7) % 50) / 3) * 1e11 - 3e11);
  // i * 7 % 50 runs through 0 to 49 once each, out of order, and the division by three lets up to
  // three moments share a time. For i = 1 it is 7, then 2, then -1e11, which is before 1970.
  const sent = times.map((moment_time, i) => ({
    moment_time,
    client_id: `a/${i}`,
    content: { text: `${i}`, files: [] },
  }));
  const { data: cards } = await mama.call('POST /2/vog/moment/precreate/multi', family, sent);
  // The cards come back in the order in which the moments were sent, not by date.
  expect(cards.map(({ content }: { content: string }) => content)).toEqual(
    sent.map(({ content }) => content.text),
  );
  // Ranks are whole numbers in strings. As text, "9" would sort above "10", and Number could round
  // long ones.
  const byRank = cards.toSorted((a: { rank: string }, b: { rank: string }) =>
    BigInt(a.rank) < BigInt(b.rank) ? 1 : -1,
  );
  // A higher rank means a later date; among equal times the rank alone decides, which is why the
  // pages below are compared with byRank.
  expect(byRank.map((card: { publish_time: number }) => card.publish_time)).toEqual(
    times.toSorted((a, b) => b - a),
  );

  const newest = await load({ method: 'down' });
  expect(newest).toEqual({
    items: byRank.slice(0, 20),
    remove_ids: [],
    clean_cache: false,
    notices: [expect.objectContaining({ notice_type: 1002 })],
    reco_id: expect.any(String),
    reco_time: expect.any(Number),
  });
  expect(await load({ method: 'up' })).toMatchObject({ items: newest.items });
  // Where the phone's list ends may be gone, and there may be a new moment at the top.
  await mama.call('DELETE moment', at(byRank[19]));
  await mama.call('DELETE moment', at(byRank[20]));
  await create(mama, 'b/1', [], { moment_time: 5e12 });
  // The phone still asks with the rank of card 19, which is deleted, as is card 20 after it. The
  // page begins at card 21 and is still full, up to card 40; the new moment at the top shifts
  // nothing.
  const second = await load({ method: 'up', rank: byRank[19].rank });
  expect(second).toEqual({
    items: byRank.slice(21, 41),
    reco_id: expect.not.stringContaining(newest.reco_id),
    reco_time: expect.any(Number),
  });
  // Nine cards are left, 41 to 49, and below the last one there is an empty page rather than an
  // error.
  const rest = await load({ method: 'up', rank: byRank[40].rank });
  expect(rest.items).toEqual(byRank.slice(41));
  expect(await load({ method: 'up', rank: byRank[49].rank })).toMatchObject({ items: [] });
  // The latest deletion comes first.
  const removed = [byRank[20].id, byRank[19].id];
  expect(await load({ method: 'down' })).toMatchObject({ remove_ids: removed });
  // No method, an unknown one, and a rank that is no number.
  const wrong: Record<string, string>[] = [
    {},
    { method: 'left' },
    { method: 'up', rank: '1 OR 1' },
  ];
  for (const query of wrong) {
    expect(await mama.call('GET moment', { ...family, ...query })).toMatchObject({ code: 400 });
  }
});

test('a phone hears once of what others have published long after its date', async () => {
  const { mama, family, join, create, at, edit, finish, upload } = await openMoments();
  const today = { moment_time: Date.now() };
  const place = { pos_type: 1001, pos_id: family.family_id };
  const load = async (phone: typeof mama, query: Record<string, string> = {}) =>
    (await phone.call('GET moment', { ...family, method: 'down', ...query })).data.notices;
  const loadHistory = async (phone: typeof mama, query: Record<string, string>) => {
    const answer = await phone.call('GET moment/history', { ...family, size: '2', ...query });
    return answer.data.map(({ id }: { id: string }) => id);
  };
  // The mother is alone and asks for the reminder, so she gets both banners. Nothing is published
  // yet, hence the 0.
  expect(await load(mama, { fetch_invite_remind: '1' })).toEqual([
    { ...place, notice_type: 1002, priority: 1000, body: { last_his_time: 0 } },
    { ...place, notice_type: 1003, priority: 900, body: {} },
  ]);
  expect(await load(mama, { fetch_invite_remind: '0' })).toHaveLength(1);

  const oma = await join('13800000002', 'grandma');
  const known = await create(mama, 'a/0', [], { moment_time: 9e11 });
  const [first] = await load(oma, { fetch_invite_remind: '1' });
  // This number marks what grandma has been told of. The moment "known" came before it and must
  // not count later.
  const since = String(first.body.last_his_time);
  expect(first.body).toEqual({ last_his_time: expect.any(Number) });

  const photos = await create(mama, 'a/1', [photo('a/2')], { moment_time: 1e12 });
  await finish(mama, photos, [{ index: 0, fid: await upload(mama, photos, 'a') }]);
  const older = await create(mama, 'a/3', [], { moment_time: 8e11 });
  const newer = await create(mama, 'a/4', [], { moment_time: 11e11 });
  const deleted = await create(mama, 'a/5');
  await mama.call('DELETE moment', at(deleted));
  await create(mama, 'a/6', [], today);
  await create(oma, 'b/1');
  // An edit is no publication.
  await edit(mama, known, [], 'a');

  // The three are photos, older and newer. The others don't count: one is deleted, one is dated
  // today, one is grandma's own, and "known" was merely edited.
  const [{ body }] = await load(oma, { last_his_time: since });
  expect(body).toEqual({
    last_his_time: expect.any(Number),
    text: '家人发布了3条以前的记录',
    image: { url: expect.stringContaining('/files/') },
  });
  // The history goes by date, newest first, two at a time: 11e11, then 1e12. The rank of the last
  // one leads on to 8e11.
  expect(await loadHistory(oma, { since_rank: since })).toEqual([newer.id, photos.id]);
  const rest = { since_rank: since, rank: photos.rank };
  expect(await loadHistory(oma, rest)).toEqual([older.id]);
  // An empty since_rank counts from the start, so "known" is back, above older because 9e11 is
  // later than 8e11.
  expect(await loadHistory(oma, { since_rank: '', rank: photos.rank })).toEqual([
    known.id,
    older.id,
  ]);
  // Sending back the number from the banner silences it: no text, no picture, and the number
  // stays.
  const [next] = await load(oma, { last_his_time: String(body.last_his_time) });
  expect(next.body).toEqual({ last_his_time: body.last_his_time });
});

test('a page has 20 moments at most: all others would wait', async () => {
  const { mama, family } = await openMoments();
  const load = async (size: string) =>
    (await mama.call('GET moment/history', { ...family, size })).code;
  expect([await load('20'), await load('21')]).toEqual([0, 400]);
});
