/*
 * Sends invitations through InvitationService to a TestServer that answers in place of
 * window.fetch, and checks both the request that goes out and the result that comes back. A test
 * stores its answer first, then calls the service, since the answer is looked up when the request
 * arrives. The server is made anew before each test, so recorded requests and answers don't carry
 * over.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { RelationshipEditInfo } from '../relationship_edit_info';
import { RoleType } from '../role_type';
import { TestServer } from '../test_server';
import { InvitationService } from './invitation_service';

/**
 * Must equal the key that TestServer builds from the method and the path without "/api"; under
 * another key no answer is found and the call fails like a lost connection.
 */
const path = 'POST /1/vog/family/invitations';

let server: TestServer;

beforeEach(() => {
  server = new TestServer();
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

test('relatives are invited in the order of the rows', async () => {
  const rows = [
    new RelationshipEditInfo(RoleType.of('grandpa', '爷爷'), '13800000001'),
    new RelationshipEditInfo(RoleType.of('uncle', '舅舅'), '13800000002'),
  ];
  server.answers[path] = { code: 0, data: { invite_page_url: 'link' } };
  const result = await InvitationService.sendInvitation('5', rows);
  expect(result).toMatchObject({ success: true, invitePageUrl: 'link' });
  // An empty abType still goes out as an empty ab_type, while the call without one sends no such
  // key.
  await InvitationService.sendInvitation('5', rows, { abType: '' });
  const queries = server.requests.map(({ query }) => query);
  expect(queries).toEqual([{ family_id: '5' }, { family_id: '5', ab_type: '' }]);
  expect(JSON.parse(String(server.requests[0]?.body))).toEqual([
    { phone_no: '13800000001', role_type: 'grandpa', nickname: '爷爷', invite_id: '' },
    { phone_no: '13800000002', role_type: 'uncle', nickname: '舅舅', invite_id: '' },
  ]);
});

const answerWith = (body: unknown, status: number) => () => Response.json(body, { status });

test.each([
  [
    'what is taken',
    answerWith({ code: 400, data: { index: 1, dup_type: 2 } }, 400),
    { success: false, errorIndex: 1, errorDumpType: 2 },
  ],
  ['nothing for another mistake', answerWith({ code: 400 }, 400), undefined],
  ['nothing for another status', answerWith({ code: 403, data: { index: 1 } }, 403), undefined],
  ['nothing for another code', { code: 7, data: {} }, undefined],
  ['nothing for what can not be read', { code: 0, data: { dup_type: '2' } }, undefined],
  ['nothing without an answer', undefined, undefined],
])('a refused invitation gives %s', async (_, answer, expected) => {
  server.answers[path] = answer;
  const result = await InvitationService.sendInvitation('5', []);
  // toMatchObject needs an object to compare with, so the undefined result is checked apart.
  if (expected) expect(result).toMatchObject(expected);
  else expect(result).toBeUndefined();
});
