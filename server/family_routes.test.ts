/*
 * Plays the family routes through with several accounts: who may do what, what happens when two
 * parents save in turn or an answer gets lost, and when pictures and families disappear. Changes
 * go in as API calls, and their results are often read back by another call instead of from the
 * answer. `openFamily` sets up a new family for each test that uses it, and its `join` adds
 * accounts by way of an invite code.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { encrypt } from './cipher';
import { openAlbum } from './test_album';
import { openMoments, photo } from './test_moments';

const png =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
/**
 * The digest is over the picture's bytes and not over the base64 text, because the route decodes
 * the body before it compares.
 */
const sha1 = createHash('sha1').update(Buffer.from(png, 'base64')).digest('hex');

const kid = { nickname: '小米', gender: 'F', borned_date: 1_500_000_000_000 };

/** A family of a mother with one kid, which others join as whom they like. */
async function openFamily() {
  const album = await openAlbum();
  const mama = await album.openPhone('13800000001');
  const created = await mama.call('POST family/info', {}, { role_type: 'mother', kids: [kid] });
  const { family_id } = created.data;
  const family = { family_id };

  // The invitation itself is for 'others' without a name; role and call-name come from the joining
  // account. `me` is its own entry as the server shows it, with the `id` that changes and removals
  // ask for.
  async function join(phoneNumber: string, role_type: string, nickname: string) {
    const phone = await album.openPhone(phoneNumber);
    const { data } = await mama.call('POST family/invitations/by_invite_code', family, {
      role_type: 'others',
      nickname: '',
    });
    const { invite_id } = data.invitation;
    const role = { role_type, nickname };
    const joined = [{ family_id, invite_id, ...role }];
    expect(await phone.call('POST family/invitations/join', {}, joined)).toMatchObject({ code: 0 });
    const { data: me } = await phone.call('GET family/member', family);
    return { ...phone, me };
  }
  const getKids = async () => (await mama.call('GET family', family)).data.kids;
  return { ...album, mama, family, join, getKids };
}

test('who creates a family is a parent in it, and others are what they chose', async () => {
  const { mama, family, join } = await openFamily();
  const { uid } = mama.account;
  const { me } = await join('13800000002', 'godmother', '干妈');

  expect(await mama.call('GET families')).toEqual({
    status: 200,
    code: 0,
    timestamp: expect.any(Number),
    data: [
      {
        ...family,
        family_name: null,
        cover_url: null,
        role_type: 'mother',
        group_type: 'parent',
        nickname: '妈妈',
        avatar_url: null,
        created_by: uid,
        member_cnt: 2,
        kids: [expect.objectContaining({ ...kid, kid_id: expect.any(String), avatar_url: null })],
      },
    ],
  });
  const { data } = await mama.call('GET family/members', family);
  expect(data).toMatchObject({ member_count: 2, members: [{ zqid: uid }, me] });
  expect(me).toMatchObject({
    id: expect.any(Number),
    group_type: 'other_kinship',
    acct_nickname: '用户0002',
    upload_file_cnt: 0,
  });
});

// The expected number is the `code` in the answer's body, where 0 means success. A father gets 403
// for removing the family since its creator, the mother, is still in it.
test.each([
  ['stranger', 'GET family', 403],
  ['stranger', 'GET family/members', 403],
  ['stranger', 'GET family/remove', 403],
  ['friend', 'GET family', 0],
  ['friend', 'POST family/invitations', 403],
  ['friend', 'POST family/invitations/by_invite_code', 403],
  ['grandma', 'POST family/invitations', 0],
  ['grandma', 'POST family/kids', 403],
  ['grandma', 'POST avatar', 403],
  ['grandma', 'DELETE family/members', 403],
  ['grandma', 'GET family/remove', 403],
  ['father', 'GET family/remove', 403],
  ['father', 'DELETE family/members', 0],
])('to a %s, the server answers "%s" with %i', async (roleType, call, code) => {
  const { openPhone, join, family } = await openFamily();
  const phone =
    roleType === 'stranger'
      ? await openPhone('13800000002')
      : await join('13800000002', roleType, 'TA');
  // The empty list invites, changes or removes nobody, so a 0 tells that the role was let through
  // and nothing more.
  expect(await phone.call(call, family, [])).toMatchObject({ code });
  // Without a family nothing is left or removed.
  expect(await phone.call(call)).toMatchObject({ code: 400 });
});

test('two parents change the kids at once, and nothing of either is lost', async () => {
  const { mama, family, join, getKids } = await openFamily();
  const papa = await join('13800000002', 'father', '爸爸');
  const [first] = await getKids();
  const save = (phone: typeof mama, kids: object[]) => phone.call('POST family/kids', family, kids);

  const added = { ...kid, nickname: '大米' };
  // Papa's save adds 大米 without an id. On the repeat the server recognises it by name and birth
  // date and keeps one.
  await save(papa, [first, added]);
  // The answer may have been lost.
  await save(papa, [first, added]);
  // Mama's app knows nothing of 大米 and does not send it; it has to stay, since a removal takes an
  // explicit status 0.
  await save(mama, [{ ...first, nickname: '小小米' }]);
  const [, second] = await getKids();
  expect(await getKids()).toMatchObject([{ nickname: '小小米' }, { nickname: '大米' }]);

  // Here 大米 is sent as new while the saved one is removed by id. The removed one must not be taken
  // for the new one, so the new kid gets an id of its own.
  await save(papa, [first, added, { kid_id: second.kid_id, status: 0 }]);
  const [, third] = await getKids();
  expect(third.kid_id).not.toBe(second.kid_id);
  await save(papa, [first, { kid_id: third.kid_id, status: 0 }]);
  // Mama still holds `second`, which is removed by now. Its id is unknown and the row is dropped,
  // or a late save would bring the kid back.
  await save(mama, [first, { ...second, nickname: '大大米' }]);
  expect(await getKids()).toEqual([first]);
  const last = await save(mama, [{ kid_id: first.kid_id, status: 0 }]);
  expect(last).toMatchObject({ code: 400 });
  expect(await save(mama, [{ ...first, nickname: '' }])).toMatchObject({ code: 400 });
  expect(await getKids()).toEqual([first]);
});

test('a new kid that is sent again is no second one, unless there are two of that name', async () => {
  const { mama, family, getKids } = await openFamily();
  // Both 大米 share name and birth date, so the repeat has to give each its own id, in the same
  // order. With 小米 that makes four kids.
  const kids = ['大米', '糯米', '大米'].map((nickname) => ({ ...kid, nickname }));
  await mama.call('POST family/kids', family, kids);
  const saved = await getKids();
  expect(saved).toHaveLength(4);
  await mama.call('POST family/kids', family, kids);
  expect(await getKids()).toEqual(saved);
});

const long = '米'.repeat(101);

test.each([
  ['POST family/info', { role_type: 'mother', kids: [{ ...kid, nickname: long }] }],
  ['POST family/kids', [{ ...kid, nickname: long }]],
  ['POST family/kids', [{ ...kid, gender: long }]],
  ['POST family/invitations', [{ phone_no: '13800000002', role_type: 'aunt', nickname: long }]],
  ['POST family/invitations', [{ phone_no: '13800000002', role_type: long, nickname: '' }]],
  ['POST family/invitations/by_invite_code', { role_type: 'aunt', nickname: long }],
  ['POST family/invitations/by_invite_code', { role_type: long, nickname: '' }],
  ['PATCH family/member', { role_type: 'mother', nickname: long }],
])('"%s" takes no name of more than 100 characters', async (call, sent) => {
  const { mama, family } = await openFamily();
  const { data } = await mama.call('GET family/member', family);
  // The member's id is there for the PATCH, which looks its member up by it; lists go out as they
  // are.
  const payload = Array.isArray(sent) ? sent : { id: data.id, ...sent };
  const answer = await mama.call(call, family, payload);
  // The message must name the limit, or a 400 for some other reason would pass for this one.
  expect(answer).toMatchObject({ code: 400, message: expect.stringContaining('100') });
});

test("a kid's picture is for the family and whom it invites, until there is another", async () => {
  const { app, mama, family, join, openPhone, getKids } = await openFamily();
  const [{ kid_id }] = await getKids();
  const upload = async (query: object, phone = mama) => {
    const answer = await phone.call('POST avatar', { ...family, sha1, ...query }, png);
    return answer.data?.avatar_url;
  };
  // The cookie joins a ticket with a token made by the loading account's secret. The last
  // parameter puts another account's ticket beside it; such a pair is refused below. The token
  // names mama's uid whoever loads, which by itself opens nothing.
  const load = async (url: string, { credentials } = mama, { ticket } = credentials) => {
    const time = Math.trunc(Date.now() / 1000);
    const token = await encrypt(credentials.secret, `zqid=${mama.account.uid}&time=${time}`);
    const cookie = `__uus=${ticket}.${token};`;
    return (await app.inject({ url, headers: { cookie } })).statusCode;
  };

  expect(await upload({ kid_id, sha1: '0' })).toBeUndefined();
  const url = await upload({ kid_id });
  expect(await getKids()).toMatchObject([{ avatar_url: url }]);
  const oma = await openPhone('13800000002');
  expect(await load(url)).toBe(200);
  expect(await load(url, oma)).toBe(403);
  expect(await load(url, oma, mama.credentials)).toBe(403);
  expect(await app.inject(url)).toMatchObject({ statusCode: 403 });
  const row = { phone_no: '13800000002', role_type: 'grandma', nickname: '奶奶' };
  await mama.call('POST family/invitations', family, [row]);
  // Being invited by phone number is enough; oma has not joined.
  expect(await load(url, oma)).toBe(200);

  // Pictures of new kids come first, and the kids with their addresses later.
  const papa = await join('13800000004', 'father', '爸爸');
  const [unused, next, papas] = [await upload({}), await upload({}), await upload({}, papa)];
  const saved = [{ kid_id, ...kid, avatar_url: next }];
  await mama.call('POST family/kids', family, saved);
  // Without a `kid_id` the three uploads were waiting for a save. Mama's puts `next` in place of
  // `url` and gives up her other waiting picture. Papa's waits on, as he may still be about to
  // save.
  expect(await load(url)).toBe(404);
  expect(await load(unused)).toBe(404);
  expect(await load(papas)).toBe(200);
  await mama.call('POST family/kids', family, [
    { ...saved[0], avatar_url: 'http://elsewhere.example/avatars/1' },
  ]);
  // An address that leads to no file of the family changes nothing: the kid keeps its picture.
  expect(await getKids()).toMatchObject([{ avatar_url: next }]);
  expect(await load(next, await join('13800000003', 'friend', '阿姨'))).toBe(200);
});

test('no photo of a moment becomes an avatar, or the next avatar would delete it', async () => {
  const { mama, family, create, upload } = await openMoments();
  const fid = await upload(mama, await create(mama, 'a/1', [photo('a/2')]), 'photo');
  const getKids = async () => (await mama.call('GET family', family)).data.kids;
  const [first] = await getKids();
  // The id is of a real file, but one that belongs to a moment, so the address is ignored although
  // it looks like an avatar's.
  const avatar_url = `http://storage.localhost/avatars/${fid}`;
  await mama.call('POST family/kids', family, [{ ...first, avatar_url }]);
  expect(await getKids()).toEqual([first]);
});

test("an account's own family comes first, also when it had joined another before", async () => {
  const { family, join } = await openFamily();
  const aunt = await join('13800000002', 'aunt', '姑姑');
  const own = await aunt.call('POST family/info', {}, { role_type: 'mother', kids: [kid] });
  // By order of joining, her own family would come second.
  expect(await aunt.call('GET families')).toMatchObject({ data: [own.data, family] });
});

test('a role changes within its group, to a call-name that is free', async () => {
  const { mama, family, join } = await openFamily();
  const oma = await join('13800000002', 'grandma', '奶奶');
  const opa = await join('13800000003', 'grandpa', '爷爷');
  const change = async (phone: typeof mama, member: object, role_type: string, nickname: string) =>
    (await phone.call('PATCH family/member', family, { ...member, role_type, nickname })).code;

  expect(await change(oma, oma.me, 'm_grandma', '外婆')).toBe(0);
  // Saying the same again must not clash with her own call-name.
  expect(await change(oma, oma.me, 'm_grandma', '外婆')).toBe(0);
  // 爷爷 belongs to opa; a mother is in another group than a grandmother; and 爸爸 is refused though
  // nobody here bears it.
  expect(await change(oma, oma.me, 'grandma', '爷爷')).toBe(51002);
  expect(await change(oma, oma.me, 'mother', '妈咪')).toBe(14007);
  expect(await change(oma, oma.me, 'grandma', '爸爸')).toBe(403);
  expect(await change(oma, opa.me, 'grandpa', '阿公')).toBe(403);
  expect(await change(mama, opa.me, 'grandpa', '阿公')).toBe(0);
  const { data } = await mama.call('GET family/members', family);
  const names = data.members.map((member: typeof oma.me) => member.nickname);
  expect(names).toEqual(['妈妈', '外婆', '阿公']);
});

test('the last parent stays, or removes the family with all that belongs to it', async () => {
  const { app, mama, family, join, openPhone } = await openFamily();
  await join('13800000002', 'grandpa', '爷爷');
  const quit = () => mama.call('DELETE family/members/quit', family);
  expect(await quit()).toMatchObject({ code: 403 });
  const papa = await join('13800000003', 'father', '爸爸');
  const { data: creator } = await mama.call('GET family/member', family);
  const removal = await papa.call('DELETE family/members', family, [creator]);
  expect(removal).toMatchObject({ code: 14008 });
  expect(await quit()).toMatchObject({ code: 0 });
  // The repeat finds her gone already and is answered as a success.
  expect(await quit()).toMatchObject({ code: 0 });
  expect(await mama.call('GET families')).toMatchObject({ data: [] });

  const row = { phone_no: '13800000004', role_type: 'grandma', nickname: '奶奶' };
  await papa.call('POST family/invitations', family, [row]);
  // This picture is on no kid yet, and still has to go with the family.
  const { data } = await papa.call('POST avatar', { ...family, sha1 }, png);
  const oma = await openPhone('13800000004');
  expect(await oma.call('GET family/invitations')).toMatchObject({ data: [row] });
  expect(await papa.call('GET family/remove', family)).toMatchObject({ code: 0 });
  expect(await papa.call('GET family/remove', family)).toMatchObject({ code: 0 });
  expect(await papa.call('GET families')).toMatchObject({ data: [] });
  expect(await oma.call('GET family/invitations')).toMatchObject({ data: [] });
  // The call has no cookie: for a file that exists that gives 403, so 404 tells that it is gone.
  expect(await app.inject(data.avatar_url)).toMatchObject({ statusCode: 404 });
});
