/*
 * Checks which commands the members' phones get when moments change: pushed at once, loaded later
 * by position, or sent first when a push stream opens. The helpers of openMoments make the
 * changes, and the tests compare what a phone then receives with what was done. The order of calls
 * matters within a test, since positions and times grow with each change.
 */
import { expect, test } from 'vitest';
import { openMoments, photo } from './test_moments';

test('all members hear of each change at once, and can ask for it later', async () => {
  const { mama, family, join, create, at, edit, finish, listen } = await openMoments();
  const oma = await join('13800000002', 'grandma');
  // The phone names itself with each request.
  Object.assign(family, { client_id: 'a' });
  const hear = await listen(mama, oma);
  const load = async (since?: string) =>
    (await oma.call('GET moment/command', { ...family, ...(since && { _since_pos: since }) })).data;

  const card = await create(mama, 'a/1', [photo('a/2')]);
  // Repeating this create, or the finish below, leaves no second command: six calls give four
  // commands.
  await create(mama, 'a/1', [photo('a/2')]);
  await edit(mama, card, [{ index: 0 }], 'a');
  await finish(mama, card, [{ index: 0, gone: true }]);
  await finish(mama, card, [{ index: 0, gone: true }]);
  await mama.call('DELETE moment', at(card));

  const commands = await load();
  const types = ['DELETE', 'UPDATE', 'UPDATE', 'ADD'];
  expect(commands).toEqual(
    types.map((action_type) => ({
      family_id: family.family_id,
      moment_id: card.id,
      action_type,
      action_uid: mama.account.uid,
      phone_id: 'a',
      action_time: expect.any(String),
      moment_rank: card.rank,
      _pos: expect.any(String),
      clean_cache: false,
    })),
  );
  // Several changes can fall into one millisecond. Each time is at least 1 above the family's last
  // one, so no two are equal.
  const times = commands.map((command: { action_time: string }) => Number(command.action_time));
  expect(new Set(times).size).toBe(4);
  expect(times).toEqual(times.toSorted((a: number, b: number) => b - a));
  // commands[2] is the earlier UPDATE, so the later UPDATE and the DELETE remain.
  expect(await load(commands[2]._pos)).toEqual(commands.slice(0, 2));
  expect(await load(commands[0]._pos)).toEqual([]);

  // A pushed command lacks the two fields that loading adds, and pushes arrive oldest first while
  // loading gives the newest first.
  const pushed = commands
    .map(({ _pos, clean_cache, ...command }: Record<string, unknown>) => command)
    .reverse();
  for (const messages of await hear()) {
    expect(messages.map(({ data }) => JSON.parse(data))).toEqual(pushed);
    expect(messages[0]).toMatchObject({ channelId: 'vog_moment_cmd', appId: 'vog' });
  }
});

test('a phone that has missed too much is told to load the timeline anew', async () => {
  const { mama, family, create } = await openMoments();
  await create(mama, 'a/0');
  const load = async (query = {}) =>
    (await mama.call('GET moment/command', { ...family, ...query })).data;
  const [{ _pos }] = await load();
  // Exactly 100 commands now follow the first, the most that still come as a list. The next create
  // makes 101, and a single command with clean_cache replaces them.
  for (let i = 1; i <= 100; i++) await create(mama, `a/${i}`);
  expect(await load({ _since_pos: _pos })).toHaveLength(100);
  const last = await create(mama, 'a/101');
  expect(await load({ _since_pos: _pos })).toMatchObject([
    { moment_id: last.id, clean_cache: true },
  ]);
  // An empty position counts as none, so the newest 100 of the 102 come as they are.
  expect(await load({ _since_pos: '' })).toHaveLength(100);
  // The phone knows what the server has lost.
  expect(await load({ _since_pos: '999' })).toMatchObject([
    { moment_id: last.id, clean_cache: true },
  ]);
  expect(await mama.call('GET moment/command', { ...family, _since_pos: 'x' })).toMatchObject({
    code: 400,
  });
});

test('a phone first hears what its families have done since it was connected last', async () => {
  const { app, logIn, post, mama, join, create } = await openMoments();
  const url = await app.listen();
  const connect = async (phoneNumber: string, pos = '') => {
    const { ticket = '' } = (await logIn(phoneNumber)).credentials ?? {};
    const stream = await fetch(`${url}/phone/push?${new URLSearchParams({ ticket, pos })}`);
    // The logout ends the stream. text() below waits for that end, so it has to come second.
    await post('/phone/logout', { ticket });
    const heard = (await stream.text()).match(/(?<=data: ).+/g) ?? [];
    return heard.map((data) => JSON.parse(data));
  };
  const getIds = (messages: { data: string }[]) =>
    messages.map(({ data }) => JSON.parse(data).moment_id);

  // Whoever is new has missed nothing of before, and strangers miss nothing at all.
  await create(mama, 'a/0');
  await join('13800000002', 'grandma');
  const { id } = await create(mama, 'a/1');
  // '0' is a place and not an empty one: it asks for everything since the start, less what
  // happened before the join.
  expect(getIds(await connect('13800000002', '0'))).toEqual([id]);
  expect(await connect('13800000003', '0')).toEqual([]);

  // Without a place no commands come, just the number of the last one.
  const [pos] = await connect('13800000002');
  expect(await connect('13800000002', pos)).toEqual([]);
  expect(await connect('13800000002', '999')).toEqual([pos]);
  const cards = [];
  // These are 101 changes, one over the limit, so the oldest, a/2, drops out of what was missed.
  for (let i = 2; i <= 102; i++) cards.push(await create(mama, `a/${i}`));
  const ids = cards.map(({ id }) => id);
  const missed = await connect('13800000002', pos);
  expect(getIds(missed)).toEqual(ids.slice(1));
  expect(getIds(await connect('13800000002', missed.at(-3).pos))).toEqual(ids.slice(-2));
});
