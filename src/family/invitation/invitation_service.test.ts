/*
 * Runs the invitation service against a fake server, a fake clipboard and the real stores of codes
 * and invitations, and checks which codes are looked up, what waits for the user and what a
 * decision removes. Tests set `server.answers` and `copied`, act on the service, then compare
 * `server.requests`, `copied` or the returned invitations. The steps are mostly about timing: an
 * answer or a clipboard read may itself call the service, so that something happens in the middle
 * of a lookup.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { clipboard } from '../../platform/clipboard';
import { network } from '../../platform/network';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { Toast } from '../../ui/toast/toast';
import { FamilyInviteItem } from '../family_invite_response';
import { FamilyModel } from '../family_model';
import { TestServer } from '../test_server';
import { InvitationService } from './invitation_service';

/**
 * Answers are set under the method and path. An answer may be a function, which runs when the
 * request comes and can so change things during it.
 */
const byCode = 'GET /1/vog/family/invitations/by_invite_code';
const byAccount = 'GET /1/vog/family/invitations';

let server: TestServer;
let service: InvitationService;
let copied: string;
let logged: string[];

beforeEach(() => {
  server = new TestServer();
  server.answers['GET /1/vog/families'] = { code: 0, data: [] };
  FamilyModel.resetCache();
  // Codes outlive a service, so those of one test would otherwise be looked up in the next.
  localStorage.clear();
  service = new InvitationService();
  copied = '';
  logged = [];
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  // The fakes read and write `copied`, so setting it is what copying is for the user, and an
  // emptied clipboard shows as an empty string.
  vi.spyOn(clipboard, 'readText').mockImplementation(async () => copied);
  vi.spyOn(clipboard, 'writeText').mockImplementation(async (text) => {
    copied = text;
  });
  vi.spyOn(ULog, 'i').mockImplementation((_, line) => void logged.push(line));
  vi.spyOn(console, 'info').mockImplementation(() => {});
});

const openLink = (code: string) => service.inviteLinkHandler({ biz_invite_code: code });
const invite = (familyId: string) => ({ code: 0, data: { family_id: familyId } });
const refuse = (status: number) => () => Response.json({ code: status }, { status });
/**
 * Lists the code of each request in order, repeated ones too, so it shows how often the service
 * has asked as well as for what.
 */
const getCodes = () => server.requests.map(({ query }) => query.invite_code);
const describe = (items: (FamilyInviteItem | undefined)[]) =>
  items.map((item) => item && [item.familyId, item.inviteCodeType]);

test('each link is told, and its code takes the place of an older one', async () => {
  const heard: unknown[] = [];
  const listener = (data: unknown) => heard.push(data);
  eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', listener);
  expect(service.inviteCodeSource).toBe('none');
  // The empty code neither raises an event nor is stored, and "second" overwrites "first", as
  // there is one place for the code of a link. Hence two events but a single lookup.
  for (const code of ['', 'first', 'second']) openLink(code);
  expect(() => service.inviteLinkHandler({ biz_invite_code: 7 })).toThrow(TypeError);
  eventBus.off('EVENT_VOG_INVITATION_FROM_INVITE', listener);
  expect(heard).toEqual([{ src: 'deeplink' }, { src: 'deeplink' }]);

  server.answers[byCode] = invite('a');
  expect(describe([await service.currentInviteInfoByCode()])).toEqual([['a', 'scheme']]);
  openLink('third');
  await service.currentInviteInfoByCode();
  expect(getCodes()).toEqual(['second', 'third']);
});

test.each(['TQL:', ' TQL:a', 'tql:a', 'any text'])('"%s" is no code and stays', async (text) => {
  copied = text;
  openLink('link');
  server.answers[byCode] = refuse(404);
  expect(await service.currentInviteInfoByCode({ reCheckClipboard: true })).toBeUndefined();
  expect(getCodes()).toEqual(['link']);
  // The unknown code of the link is cleared without being awaited. That has to finish before the
  // clipboard shows whether the text was left alone.
  await new Promise((resolve) => setTimeout(resolve));
  expect(copied).toBe(text);
});

/** A text that begins with "TQL:" is copied, any other is the code of a link. */
test.each([
  { steps: ['link', 'find', 'restart', 'find'], codes: ['link', 'link'] },
  { steps: ['TQL:two words', 'find', '123456', 'find'], codes: ['two words', 'two words'] },
  { steps: ['link', 'find', 'TQL:newer', 'decline', 'find'], codes: ['link', 'link', 'newer'] },
  { steps: ['TQL:any', 'link', 'decline', 'restart', 'find'], codes: ['link', 'any'] },
  { steps: ['TQL:old', 'find', 'link', 'find', 'find'], codes: ['old', 'link', 'link'] },
  { steps: ['TQL:old', 'decline', 'find', 'TQL:old', 'find'], codes: ['old', 'old'] },
  { steps: ['link', 'TQL:link', 'decline', 'find'], codes: ['link'] },
])('after $steps the codes $codes were looked up', async ({ steps, codes }) => {
  // With the same family for each code, the lists differ only by which codes are still held. In
  // the third row the link goes first although "newer" is already stored, and once it is declined
  // "newer" has its turn. In the last row one clearing removes both the link's code and the equal
  // copied one.
  server.answers[byCode] = invite('a');
  const find = () => service.currentInviteInfoByCode({ reCheckClipboard: true });
  // A step of digits is copied too, as a text that isn't a code. "decline" looks the code up
  // first, and so adds an entry to the list of codes.
  for (const step of steps) {
    if (step === 'find') await find();
    else if (step === 'restart') service = new InvitationService();
    else if (step === 'decline') service.clearInvitation(await find());
    else if (/^TQL|^\d/.test(step)) copied = step;
    else openLink(step);
    // Declining empties the clipboard in the background. Without this pause the next step could
    // copy something before that is done.
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(getCodes()).toEqual(codes);
});

test('a link that comes while the clipboard is read stays', async () => {
  server.answers[byCode] = invite('a');
  // The inner lookup uses up the newness of the link before the old copied code arrives. The link
  // must still go first, so "link" is looked up twice and "old" waits behind it.
  vi.mocked(clipboard.readText).mockImplementationOnce(async () => {
    openLink('link');
    await service.currentInviteInfoByCode();
    return 'TQL:old';
  });
  await service.currentInviteInfoByCode({ reCheckClipboard: true });
  expect(getCodes()).toEqual(['link', 'link']);
});

test('a copied code is gone once it is declined, though the clipboard is slow to tell it again', async () => {
  copied = 'TQL:code';
  server.answers[byCode] = invite('a');
  service.clearInvitation(await service.currentInviteInfoByCode());
  // This read takes the text before the clipboard is emptied but gives it afterwards. The service
  // notices that the clearing has moved on meanwhile and reads again, or the declined code would
  // be stored anew.
  vi.mocked(clipboard.readText).mockImplementationOnce(async () => {
    const text = copied;
    await new Promise((resolve) => setTimeout(resolve));
    return text;
  });
  expect(await service.currentInviteInfoByCode({ reCheckClipboard: true })).toBeUndefined();
});

test('who declines one invitation is still asked about that of a newer link', async () => {
  openLink('first');
  server.answers[byCode] = invite('a');
  const invitation = await service.currentInviteInfoByCode();
  openLink('second');
  // Both codes lead to family "a", but the second hasn't been looked up, so the service doesn't
  // know its family yet and the decision leaves it alone.
  service.clearInvitation(invitation);
  await service.checkHandleInviteInfo({ checkInviteCode: true });
  expect(getCodes()).toEqual(['first', 'second']);
});

test('a link without an answer is told, and looked up when the network is back', async () => {
  const toast = vi.spyOn(Toast, 'show').mockReturnValue();
  openLink('code');
  // Listens only from here on, so the event of opening the link itself isn't counted.
  const heard = vi.fn();
  eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', heard);
  const check = () => service.checkHandleInviteInfo({ checkInviteCode: true });
  await check();
  // The link no longer counts as new in the second check, so there is neither another toast nor
  // another subscription to the network.
  await check();
  network.change('none');
  expect(heard).not.toHaveBeenCalled();
  // The first state other than "none" tells the link and ends the subscription, so the change to
  // "wifi" adds nothing.
  network.change('mobile');
  network.change('wifi');
  eventBus.off('EVENT_VOG_INVITATION_FROM_INVITE', heard);
  expect(heard).toHaveBeenCalledOnce();
  expect(toast).toHaveBeenCalledOnce();
});

test('a question of the browser about the clipboard holds up only who has raised it', async () => {
  let allow: (text: string) => void = () => {};
  vi.mocked(clipboard.readText).mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        allow = resolve;
      }),
  );
  server.answers[byCode] = invite('a');
  const found = service.currentInviteInfoByCode();
  // The clipboard counts as read as soon as the reading begins. This check therefore finds no code
  // and returns at once, while the first call still waits for the browser.
  expect(await service.checkHandleInviteInfo({ checkInviteCode: true })).toEqual([]);
  allow('TQL:code');
  expect(describe([await found])).toEqual([['a', 'pasted']]);
});

// Only an answer about the code itself may drop it: unknown, or unreadable. The 403 page isn't
// such an answer, so the code survives for the next check. A found invitation keeps its code too,
// until the user decides.
test.each([
  ['no connection', true, undefined],
  ['a server in trouble', true, refuse(500)],
  ['a login that has run out', true, refuse(401)],
  ['a page of somebody else', true, () => new Response('Log in', { status: 403 })],
  ['an unknown code', false, refuse(404)],
  ['an invitation', true, invite('a')],
  ['one that can not be read', false, { code: 0, data: { family_id: 7 } }],
])('after %s a copied code is kept: %s', async (_, isKept, answer) => {
  copied = 'TQL:code';
  server.answers[byCode] = answer;
  const check = () => service.checkHandleInviteInfo({ checkInviteCode: true });
  await check();
  await new Promise((resolve) => setTimeout(resolve));
  expect(copied).toBe(isKept ? 'TQL:code' : '');
  // A dropped code is gone from the store and the clipboard, so this check sends no request; a
  // kept one is looked up again.
  await check();
  expect(getCodes()).toEqual(isKept ? ['code', 'code'] : ['code']);
});

test('what comes while a code is looked up stays', async () => {
  openLink('first');
  // When the answer for "first" arrives, its code has already been replaced. The service discards
  // family "a" and goes on with "second", which gives "b". Clearing "first" leaves the clipboard
  // alone, since that holds "third" by now.
  server.answers[byCode] = () => {
    openLink('second');
    copied = 'TQL:third';
    server.answers[byCode] = invite('b');
    return invite('a');
  };
  const found = await service.currentInviteInfoByCode();
  expect(found?.familyId).toBe('b');
  service.clearInvitation(found);
  await service.currentInviteInfoByCode({ reCheckClipboard: true });
  expect(getCodes()).toEqual(['first', 'second', 'third']);
});

test('who declines while the code is looked up again is not asked once more', async () => {
  openLink('code');
  server.answers[byCode] = invite('a');
  const found = await service.currentInviteInfoByCode();
  // The answer still brings family "a", but its code was cleared during the request, so the
  // invitation must not be queued.
  server.answers[byCode] = () => {
    service.clearInvitation(found);
    return invite('a');
  };
  expect(await service.checkHandleInviteInfo({ checkInviteCode: true })).toEqual([]);
});

test('who declines a code declines what the family has sent until then, but nothing later', async () => {
  // Requests without an invitation id, such as the lookups, are left out.
  const refusals = () => server.requests.flatMap(({ query }) => query.invite_id ?? []);
  // The first letter of an id is its family, so "a1" and "a2" both come from "a".
  const invitations = (...ids: string[]) => ({
    code: 0,
    data: ids.map((id) => ({ family_id: id.slice(0, 1), invite_id: id })),
  });
  const check = async () => {
    const waiting = await service.checkHandleInviteInfo({ checkInviteUid: true });
    return waiting.map(({ inviteId }) => inviteId);
  };
  server.answers[byAccount] = invitations('a1', 'b1');
  expect(await check()).toEqual(['a1', 'b1']);
  // The refusal names just the family. The service finds "a1" among what the server has told
  // before and refuses that as well.
  await service.refuseFamilyInvite(FamilyInviteItem.of({ familyId: 'a' }));
  // The server hasn't got it, and the family invites anew.
  server.answers[byAccount] = invitations('a1', 'a2');
  expect(await check()).toEqual(['b1', 'a2']);
  // The second refusal of "a1" is sent by the check without waiting for it, hence the polling.
  await expect.poll(refusals).toEqual(['a1', 'a1']);
});

test('each family invites once, the account before the code', async () => {
  openLink('secret code');
  server.answers[byCode] = invite('b');
  const data = [{ family_id: 'a' }, null, { family_id: 'b' }, { family_id: 'c' }];
  server.answers[byAccount] = { code: 0, data };
  service.updateShowingDialogInviteItem(FamilyInviteItem.of({ familyId: 'c' }));
  const waiting = await service.checkHandleInviteInfo({
    checkInviteCode: true,
    checkInviteUid: true,
  });
  // "b" was queued by the code, and the account's invitation replaces it in the same position, so
  // it stays ahead of "a". "c" is left out because the user is being asked about it.
  expect(describe(waiting)).toEqual([
    ['b', 'contact'],
    ['a', 'contact'],
  ]);
  expect(logged.join()).not.toContain('secret');
});

test('the user is not asked about an own family or invitation', async () => {
  const data = [
    { family_id: 'mine' },
    { family_id: 'a', invite_by: '7' },
    { family_id: 'b', invite_by: '8' },
    { family_id: 'c' },
  ];
  server.answers[byAccount] = { code: 0, data };
  server.answers['GET /1/vog/families'] = { code: 0, data: [{ family_id: 'mine' }] };
  await service.checkHandleInviteInfo({ checkInviteUid: true });
  // "mine" is skipped as a family the user is in, and "a" because the user's own account has sent
  // it.
  expect((await service.popInviteItem())?.familyId).toBe('b');
  server.answers['GET /1/vog/families'] = undefined;
  await server.logIn();
  // "c" isn't in the list of families, so a missing answer doesn't hold it back.
  expect((await service.popInviteItem())?.familyId).toBe('c');
  expect(await service.popInviteItem()).toBeUndefined();
});

test('whoever has been removed from a family is asked when it invites them anew', async () => {
  const families = 'GET /1/vog/families';
  server.answers[families] = { code: 0, data: [{ family_id: 'a' }] };
  await FamilyModel.getFamilies();
  server.answers[byCode] = invite('a');
  openLink('code');
  const findNext = async () => {
    await service.checkHandleInviteInfo({ checkInviteCode: true });
    return (await service.popInviteItem())?.familyId;
  };
  // The phone still lists "a", and the server can't confirm it. The invitation is then withheld
  // but its code kept, so the next round finds it again and hands it out once the new list is
  // empty.
  server.answers[families] = undefined;
  expect(await findNext()).toBeUndefined();
  server.answers[families] = { code: 0, data: [] };
  expect(await findNext()).toBe('a');
});

test('nobody gets the invitations of an account that is gone', async () => {
  server.answers[byAccount] = () => {
    // The model is replaced during the request, as at a logout. The answer belongs to the old one,
    // and the check returns the new, empty list.
    service.clearInviteModel();
    return { code: 0, data: [{ family_id: 'a' }] };
  };
  expect(await service.checkHandleInviteInfo({ checkInviteUid: true })).toEqual([]);
});

test('only an invitation to the account is refused on the server', async () => {
  const path = 'POST /1/vog/family/invitations/refuse';
  server.answers[path] = { code: 0 };
  const item = FamilyInviteItem.of({ familyId: 'a', inviteId: '1', inviteCodeType: 'pasted' });
  expect(await service.refuseFamilyInvite(item)).toBe(false);
  item.inviteCodeType = 'contact';
  expect(await service.refuseFamilyInvite(item)).toBe(true);
  server.answers[path] = refuse(403);
  expect(await service.refuseFamilyInvite(item)).toBe(false);
  expect(server.requests[0]?.query).toEqual({ family_id: 'a', invite_id: '1' });
  // The pasted invitation was turned down without a request; the two are those of the "contact"
  // one.
  expect(server.requests).toHaveLength(2);
});
