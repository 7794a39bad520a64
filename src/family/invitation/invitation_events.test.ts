/*
 * Checks what the service puts on the event bus when somebody joins by an invitation and when the
 * user is shown the tab of the relatives. A listener on both events fills `heard`, and a new
 * service and an empty list begin each test. The bus is shared, so the listener is taken off again
 * afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { eventBus } from '../../shell/events/event_bus';
import { FamilyModel } from '../family_model';
import { TestServer } from '../test_server';
import { InvitationService } from './invitation_service';

let service: InvitationService;
let heard: unknown[];

const listener = (data: unknown) => heard.push(data);
const events = [
  'EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE',
  'EVENT_VOG_INVITATION_TAB_GUIDE',
] as const;

beforeEach(() => {
  service = new InvitationService();
  heard = [];
  for (const event of events) eventBus.on(event, listener);
});

afterEach(() => {
  for (const event of events) eventBus.off(event, listener);
  vi.useRealTimers();
});

test('who joins first is told together, and later ones at once', () => {
  vi.useFakeTimers();
  const join = (body?: object) => service.acceptInviteNotice({ body });
  for (const body of [undefined, {}, { nickname: '' }]) join(body);
  expect(() => join({ nickname: 7 })).toThrow(TypeError);
  // None of the calls before may start the wait: had a blank name done so, it would be over now
  // and 爷爷 would be told alone.
  vi.advanceTimersByTime(2000);
  join({ nickname: '爷爷' });
  // The wait of 2000 ms runs from the first name, so 舅舅, 1999 ms later, still gets into the same
  // event.
  vi.advanceTimersByTime(1999);
  join({ nickname: '舅舅', avatar_url: 'picture' });
  expect(heard).toEqual([]);
  vi.advanceTimersByTime(1);
  join({ nickname: '小姨' });
  expect(heard).toEqual([
    {
      accept_list: [
        { nickname: '爷爷', avatarUrl: '' },
        { nickname: '舅舅', avatarUrl: 'picture' },
      ],
    },
    { accept_list: [{ nickname: '小姨', avatarUrl: '' }] },
  ]);
});

test('the tab of the relatives is pointed at once, and only after the installation', async () => {
  const data = [
    { family_id: 'a', role_type: 'friend' },
    { family_id: 'b', role_type: 'uncle' },
  ];
  new TestServer().answers['GET /1/vog/families'] = { code: 0, data };
  FamilyModel.resetCache();
  const use = (moments: number) => {
    for (let count = 0; count < moments; count++) service.onMomentPreCreated();
    service.hasSlidingTwoScreens();
  };
  use(1);
  await FamilyModel.getFamilies();
  expect(heard).toEqual([]);
  use(1);
  await expect.poll(() => heard).toEqual([{ familyId: 'b' }]);
  use(1);
  service = new InvitationService();
  use(2);
  // Nothing can be polled for when no event is expected, so pending work gets one turn of the
  // timers to show itself.
  await new Promise((resolve) => setTimeout(resolve));
  expect(heard).toHaveLength(1);
});
