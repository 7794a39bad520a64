import { expect, test } from 'vitest';
import { openMoments } from './test_moments';

const kid = { nickname: '小米', borned_date: 1e12 };
type Make = (i: number) => string | object;
const list = <Item>(count: number, make: (i: number) => Item) =>
  Array.from({ length: count }, (_, i) => make(i));
const invite = (i: number) => ({
  role_type: 'friend',
  nickname: `${i}`,
  phone_no: String(139e8 + i),
});

test.each<[call: string, most: number, make: Make]>([
  ['POST family/kids', 50, () => kid],
  ['POST family/invitations', 1000, invite],
  [
    'POST family/invitations/join',
    200,
    () => ({ invite_id: '1', role_type: 'mother', nickname: '1' }),
  ],
  [
    'POST /2/vog/moment/precreate/multi',
    500,
    (i: number) => ({ client_id: `a/${i}`, moment_time: 1, content: { files: [] } }),
  ],
  ['DELETE moment/multi/del', 500, (i: number) => `a/${i}`],
  ['POST moment/multi/get', 20, () => ({ moment_id: '1' })],
])('"%s" takes %i at once, and no more: all others would wait', async (call, most, make) => {
  const { mama, family } = await openMoments();
  const query = { ...family, client_id: 'a' };
  const { data } = await mama.call('GET family', family);
  const send = async (count: number) => {
    const sent = list(count, make).map((item) =>
      typeof item === 'string' ? item : { ...family, ...item },
    );
    // The family has a kid already.
    if (call === 'POST family/kids') sent[0] = data.kids[0];
    return (await mama.call(call, query, sent)).code;
  };
  expect([await send(most + 1), await send(most)]).toEqual([400, 0]);
});

test('a family has a thousand open invitations, and an account creates fifty families', async () => {
  const { mama, family } = await openMoments();
  const code = { role_type: 'others', nickname: '' };
  const inviteByCode = async () =>
    (await mama.call('POST family/invitations/by_invite_code', family, code)).code;
  await mama.call('POST family/invitations', family, list(999, invite));
  expect([await inviteByCode(), await inviteByCode()]).toEqual([0, 400]);

  const create = async () =>
    (await mama.call('POST family/info', {}, { role_type: 'mother', kids: [kid] })).code;
  const created = [];
  for (let i = 0; i < 50; i += 1) created.push(await create());
  expect(created).toEqual([...Array(49).fill(0), 400]);
});

test('somebody hears of their newest invitations, and of the others once these are answered', async () => {
  const { mama, openPhone } = await openMoments();
  const oma = { role_type: 'grandma', nickname: '奶奶', phone_no: '13800000002' };
  const phone = await openPhone(oma.phone_no);
  const load = async (): Promise<{ family_id: string; invite_id: string }[]> =>
    (await phone.call('GET family/invitations')).data;
  const ids: string[] = [];
  for (let i = 0; i < 21; i += 1) {
    const { data } = await mama.call('POST family/info', {}, { role_type: 'mother', kids: [kid] });
    await mama.call('POST family/invitations', data, [oma]);
    ids.push(data.family_id);
  }
  const told = await load();
  expect(told.map(({ family_id }) => family_id)).toEqual(ids.slice(1));
  for (const { invite_id } of told)
    await phone.call('POST family/invitations/refuse', { invite_id });
  expect(await load()).toMatchObject([{ family_id: ids[0] }]);
});

test('a body that would take long to read is refused unread, and the largest of a phone is not', async () => {
  const { mama, family } = await openMoments();
  const send = async (body: object) =>
    (await mama.call('POST /2/vog/moment/precreate/multi', family, body)).message;
  const photo = { index: 0, src_file_type: 1, client_id: 'a' };
  const moment = {
    client_id: 'a',
    moment_time: 1,
    content: { text: '', files: Array(18).fill(photo) },
  };
  expect(await send(Array(500).fill(moment))).toContain('No two moments');
  expect(await send(Array(100_001).fill(1))).toBe('No phone sends so much at once');
});

test('many requests of one account leave time for others in between', async () => {
  const { mama, family, openPhone } = await openMoments();
  const papa = await openPhone('13800000002');
  const order: string[] = [];
  const ask = async (name: string, phone: typeof mama) => {
    await phone.call('GET families', family);
    order.push(name);
  };
  await Promise.all([...list(20, () => ask('mama', mama)), ask('papa', papa)]);
  // He came last.
  expect(order.indexOf('papa')).toBeLessThan(15);
});
