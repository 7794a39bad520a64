import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyInviteModel } from './family_invite_model';
import { TestServer } from './test_server';

let server: TestServer;

beforeEach(() => {
  server = new TestServer();
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

const broken = () => new Response('Bad gateway', { status: 502 });
const refused = () => Response.json({ code: 51002 }, { status: 400 });

test('joining gives the code of the server, and -1 for what can not be read', async () => {
  const path = 'POST /1/vog/family/invitations/join';
  const invitation = { familyId: '5', inviteId: '6', roleType: 'uncle', nickname: '舅舅' };
  for (const [answer, code] of [
    [refused, 51002],
    [broken, -1],
    [undefined, -1],
  ] as const) {
    server.answers[path] = answer;
    expect(await FamilyInviteModel.acceptSingleInvite(invitation)).toBe(code);
  }
  expect(JSON.parse(String(server.requests[0]?.body))).toEqual([
    { family_id: '5', invite_id: '6', role_type: 'uncle', nickname: '舅舅' },
  ]);
});

test('members are changed and removed; an answer that can not be read fails the removal', async () => {
  const member = { id: 1, zqid: '7', roleType: 'aunt', nickname: '姨妈' };
  const sent = { id: 1, zqid: '7', role_type: 'aunt', nickname: '姨妈' };
  server.answers['PATCH /1/vog/family/member'] = { code: 14007 };
  expect(await FamilyInviteModel.modifyMember('5', member)).toBe(14007);

  const path = 'DELETE /1/vog/family/members';
  server.answers[path] = refused;
  expect(await FamilyInviteModel.deleteMembers('5', [member])).toBe(51002);
  const bodies = server.requests.map(({ body }) => JSON.parse(String(body)));
  expect(bodies).toEqual([sent, [sent]]);

  server.answers[path] = undefined;
  expect(await FamilyInviteModel.deleteMembers('5', [member])).toBe(-1);
  server.answers[path] = broken;
  await expect(FamilyInviteModel.deleteMembers('5', [member])).rejects.toThrow(TypeError);
});

test('a member is read by account; no answer is not the same as no member', async () => {
  const path = 'GET /1/vog/family/member';
  server.answers[path] = { code: 0, data: { acct_nickname: '米妈' } };
  expect(await FamilyInviteModel.getMemberInfo('5', '')).toMatchObject({ acctNickname: '米妈' });
  expect(server.requests[0]?.query).toEqual({ family_id: '5' });
  server.answers[path] = { code: 0 };
  expect(await FamilyInviteModel.getMemberInfo('5', '7')).toBeUndefined();
  for (const answer of [undefined, broken]) {
    server.answers[path] = answer;
    await expect(FamilyInviteModel.getMemberInfo('5', '7')).rejects.toThrow();
  }
});
