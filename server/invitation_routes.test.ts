import { expect, test } from 'vitest';
import { RoleType } from '../src/family/role_type';
import { openAlbum } from './test_album';

const oma = { phone_no: '13800000002', role_type: 'grandma', nickname: '奶奶' };

async function openFamily(kidName = '小米') {
  const album = await openAlbum();
  const mama = await album.openPhone('13800000001');
  const kids = [{ nickname: kidName, gender: 'F', borned_date: 1_500_000_000_000 }];
  const { data: family } = await mama.call('POST family/info', {}, { role_type: 'mother', kids });
  const invite = (...rows: object[]) => mama.call('POST family/invitations', family, rows);
  const inviteByCode = async (role_type: string, nickname: string) => {
    const role = { role_type, nickname };
    const { data } = await mama.call('POST family/invitations/by_invite_code', family, role);
    return data;
  };
  return { ...album, mama, family, invite, inviteByCode };
}

type Phone = Awaited<ReturnType<Awaited<ReturnType<typeof openAlbum>>['openPhone']>>;

const join = async (phone: Phone, ...invitations: object[]) =>
  (await phone.call('POST family/invitations/join', {}, invitations)).code;

const getInvitations = async (phone: Phone) => (await phone.call('GET family/invitations')).data;

test('who is invited by phone number sees the family, joins it once, and the inviter hears of it', async () => {
  const { app, post, openPhone, mama, family, invite } = await openFamily();
  const url = await app.listen();
  const { ticket } = mama.credentials;
  const stream = await fetch(`${url}/phone/push?ticket=${ticket}`);

  const { data } = await invite(oma);
  const sent = { ...oma, phone_no: '138****0002', invite_id: expect.any(String) };
  expect(data).toMatchObject({ invite_page_url: expect.any(String), invitations: [sent] });
  const phone = await openPhone(oma.phone_no);
  const [invitation] = await getInvitations(phone);
  expect(invitation).toMatchObject({
    ...family,
    ...oma,
    inviter_name: '妈妈',
    invite_by: mama.account.uid,
    family_info: { members: ['妈妈'], member_cnt: 1, kids: [{ nickname: '小米' }] },
  });

  expect(await join(await openPhone('13800000003'), invitation)).toBe(404);
  expect(await join(phone, { ...invitation, nickname: '妈妈' })).toBe(51002);
  expect(await join(phone, invitation, invitation)).toBe(0);
  expect(await join(phone, invitation)).toBe(0);
  expect(await getInvitations(phone)).toEqual([]);
  expect((await mama.call('GET family/members', family)).data).toMatchObject({
    member_count: 2,
    invitations: [],
  });

  await post('/phone/logout', { ticket });
  const messages = (await stream.text()).match(/(?<=data: ){.+/g) ?? [];
  expect(messages.map((message) => JSON.parse(message))).toMatchObject([
    { channelId: 'vog_notice', data: expect.any(String) },
  ]);
  expect(JSON.parse(JSON.parse(messages[0] ?? '').data)).toEqual({
    notices: [{ pos_type: 1002, notice_type: 1005, body: { nickname: '奶奶', avatar_url: '' } }],
  });
});

test.each([
  ['a call-name', { ...oma, phone_no: '13800000003', nickname: '妈妈' }, 1],
  ["a member's phone number", { ...oma, phone_no: '13800000001', nickname: '外婆' }, 2],
  ['an invited phone number', { ...oma, role_type: 'others', nickname: '王桂花' }, 2],
])('%s is taken, and nobody in the same request is invited', async (_, row, dup_type) => {
  const { openPhone, invite } = await openFamily();
  await invite(oma);
  const answer = await invite({ ...oma, phone_no: '13800000004', nickname: '爷爷' }, row);
  expect(answer).toMatchObject({ status: 400, data: { ...row, index: 1, dup_type } });
  expect(await getInvitations(await openPhone('13800000004'))).toEqual([]);
});

test("a contact's name needn't be free, only the call-name that they choose", async () => {
  const { openPhone, invite } = await openFamily();
  const contact = { ...oma, role_type: 'others', nickname: '妈妈' };
  expect(await invite(contact)).toMatchObject({ code: 0 });
  const phone = await openPhone(oma.phone_no);
  const [invitation] = await getInvitations(phone);
  expect(await join(phone, invitation)).toBe(51002);
  expect(await join(phone, { ...invitation, role_type: 'grandma', nickname: '奶奶' })).toBe(0);
});

test('an invitation can be sent again, and to another number', async () => {
  const { openPhone, invite } = await openFamily();
  const { data } = await invite(oma);
  const [{ invite_id }] = data.invitations;
  expect(await invite(oma)).toMatchObject({ data: { invitations: [{ invite_id }] } });
  // The app knows the number in part only.
  const again = { ...oma, invite_id, phone_no: '', nickname: '阿婆' };
  expect(await invite(again)).toMatchObject({ data: { invitations: [{ invite_id }] } });
  expect(await getInvitations(await openPhone(oma.phone_no))).toMatchObject([{ nickname: '阿婆' }]);
  await invite({ ...again, phone_no: '13800000003' });
  expect(await getInvitations(await openPhone(oma.phone_no))).toEqual([]);
  expect(await getInvitations(await openPhone('13800000003'))).toHaveLength(1);
});

test('whoever was invited for the wrong role is invited for the right one', async () => {
  const { openPhone, invite } = await openFamily();
  await invite({ ...oma, role_type: 'friend', nickname: '闺蜜' });
  expect(await invite(oma)).toMatchObject({ code: 0 });
  const phone = await openPhone(oma.phone_no);
  expect(await getInvitations(phone)).toMatchObject([oma]);
  // She is called so in the address book, too.
  expect(await invite({ ...oma, role_type: 'others' })).toMatchObject({ code: 0 });
  expect(await getInvitations(phone)).toMatchObject([oma]);
});

test('only one number is invited as the grandmother, and none once she is there', async () => {
  const { openPhone, invite } = await openFamily();
  const [wrong, right] = [await openPhone(oma.phone_no), await openPhone('13800000003')];
  await invite(oma);
  const [lost] = await getInvitations(wrong);
  // The right number has an invitation already, which leaves the role open.
  await invite({ phone_no: '13800000003', role_type: 'others', nickname: '王桂花' });
  expect(await invite({ ...oma, phone_no: '13800000003' })).toMatchObject({ code: 0 });
  expect(await join(wrong, lost)).toBe(404);
  expect(await getInvitations(right)).toMatchObject([{ nickname: '奶奶' }]);

  const friend = { role_type: 'friend', nickname: '闺蜜' };
  const numbers = ['13800000004', '13800000005'];
  for (const phone_no of numbers) await invite({ ...friend, phone_no });
  const grandpa = { role_type: 'grandpa', nickname: '爷爷' };
  await invite({ ...grandpa, phone_no: '13800000006' });
  const [invitation] = await getInvitations(right);
  // She says that she is somebody else, for whom the wrong number is invited.
  await join(right, { ...invitation, ...grandpa });
  expect(await getInvitations(await openPhone('13800000006'))).toEqual([]);
  for (const number of numbers) {
    expect(await getInvitations(await openPhone(number))).toHaveLength(1);
  }
});

test('nobody takes the call-name of another by adding a blank', async () => {
  const { openPhone, family, inviteByCode } = await openFamily();
  const { invitation } = await inviteByCode('others', '');
  const mother = { ...family, ...invitation, nickname: '妈妈 ' };
  expect(await join(await openPhone('13800000002'), mother)).toBe(51002);
});

test('only who is invited refuses, also what is accepted already', async () => {
  const { openPhone, invite } = await openFamily();
  const { data } = await invite(oma);
  const [{ invite_id }] = data.invitations;
  const refuse = async (phoneNumber: string) => {
    const phone = await openPhone(phoneNumber);
    return (await phone.call('POST family/invitations/refuse', { invite_id })).code;
  };
  expect(await refuse('13800000003')).toBe(403);
  expect(await refuse(oma.phone_no)).toBe(0);
  expect(await refuse(oma.phone_no)).toBe(0);
  expect(await getInvitations(await openPhone(oma.phone_no))).toEqual([]);
});

test('a code is for one relative, and without a call-name for a whole group', async () => {
  const { post, openPhone, signCalls, family, inviteByCode } = await openFamily();
  const { invitation } = await inviteByCode('grandma', '奶奶');
  const group = (await inviteByCode('others', '')).invitation;
  const { guest } = await post('/phone/register', {});
  const find = async (invite_code: string) =>
    await signCalls(guest)('GET family/invitations/by_invite_code', { invite_code });

  const { data } = await find(invitation.invite_code);
  expect(data).toMatchObject({ nickname: '奶奶', phone_no: null });
  expect(await join(await openPhone('13800000002'), data)).toBe(0);
  expect(await find(invitation.invite_code)).toMatchObject({ code: 404 });
  expect(await join(await openPhone('13800000003'), { ...data, nickname: '外婆' })).toBe(404);

  for (const [phoneNumber, nickname, role_type] of [
    ['13800000004', '舅舅', 'uncle'],
    ['13800000005', '老王', 'friend'],
  ] as const) {
    const phone = await openPhone(phoneNumber);
    const { data } = await find(group.invite_code);
    expect(await join(phone, { ...data, nickname })).toBe(0);
    expect(await phone.call('GET family/member', family)).toMatchObject({ data: { role_type } });
  }
});

test.each([
  ['friend', 403, '闺蜜'],
  ['uncle', 403, '舅舅'],
  ['grandma', 0, '奶奶'],
  ['others', 0, ''],
])('whoever is invited as "%s" joins as a father with %i', async (role_type, code, nickname) => {
  const { openPhone, family, inviteByCode } = await openFamily();
  const { invitation } = await inviteByCode(role_type, nickname);
  const role = { role_type: 'others', nickname: '爸爸' };
  const phone = await openPhone('13800000002');
  expect(await join(phone, { ...family, ...invitation, ...role })).toBe(code);
});

test.each([
  ['friend', '闺蜜', '奶奶', 'friend'],
  ['uncle', '舅舅', '奶奶', 'uncle'],
  ['uncle', '舅舅', '小姨', 'aunt'],
  ['grandma', '奶奶', '外婆', 'm_grandma'],
])('invited as "%s", %s joins as %s and is "%s"', async (role_type, nickname, name, role) => {
  const { openPhone, family, inviteByCode } = await openFamily();
  const { invitation } = await inviteByCode(role_type, nickname);
  const phone = await openPhone('13800000002');
  const typed = { role_type: RoleType.getRoleType(name), nickname: name };
  expect(await join(phone, { ...family, ...invitation, ...typed })).toBe(0);
  expect(await phone.call('GET family/member', family)).toMatchObject({
    data: { role_type: role, nickname: name },
  });
});

test('whoever was removed needs a new invitation, and the ones they sent are gone', async () => {
  const { openPhone, mama, family, invite, inviteByCode } = await openFamily();
  const phone = await openPhone('13800000002');
  const accept = async ({ invitation }: Awaited<ReturnType<typeof inviteByCode>>) =>
    join(phone, { ...family, ...invitation, nickname: '舅舅' });
  const group = await inviteByCode('others', '');
  expect(await accept(group)).toBe(0);
  await phone.call('POST family/invitations', family, [{ ...oma, phone_no: '13800000003' }]);

  const { data: member } = await phone.call('GET family/member', family);
  const removal = await mama.call('DELETE family/members', family, [member]);
  expect(removal).toMatchObject({ code: 0 });
  expect(await phone.call('GET families')).toMatchObject({ data: [] });
  expect(await getInvitations(await openPhone('13800000003'))).toEqual([]);
  expect(await accept(group)).toBe(404);
  const { invite_code } = group.invitation;
  const found = await phone.call('GET family/invitations/by_invite_code', { invite_code });
  expect(found).toMatchObject({ code: 404 });
  expect(await accept(await inviteByCode('others', ''))).toBe(0);
  expect(await invite(oma)).toMatchObject({ code: 400 });
});
