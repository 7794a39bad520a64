/*
 * Plays links, loaded families and invitations through the real event bus and navigator, and
 * checks what opens. `opened` collects in one list the switched families, the names of opened
 * routes and the selected tabs, so the order among them is tested as well. The dispatchers, bus
 * and navigator are shared by all tests; the two arrays and the test host are new for each.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { busyRoute } from '../router/busy_route';
import { appRouter } from '../router/router';
import { eventBus } from './event_bus';
import { launchEventDispacher } from './launch_event_dispacher';
import { type LinkPayload, zqLinkEventDispacher } from './zq_link_event_dispacher';

const family = { biztype: 'home_page', family_id: 'f1' };
const moment = { biztype: 'moment_detail', family_id: 'f2', moment_id: 'm1' };
/**
 * The name of the route includes its query, filled with the ids of the link above.
 */
const momentPage = '/flarn/momentDetailPage?momentid=m1&familyid=f2';

let calls: string[];
let opened: unknown[];

// Gives the navigator something to push onto. It stands before the subscription, at a time when
// `opened` has no array yet.
appNavigator.openContainer({ id: '1', name: 'home' }, { view: () => null });
appRouter.define('/flarn/momentDetailPage', { handler: { handlerFunc: () => null } });
appNavigator.changes.subscribe(({ route }) => {
  // The invitations below are pushed without a name, so they leave no trace in `opened`.
  if (route.name) opened.push(route.name);
});
// These listeners stay for the whole file and read the variable anew each time, so they follow the
// array that `beforeEach` sets.
eventBus.on('EVENT_VOG_SWITCH_FAMILY', (data) => opened.push(data));
eventBus.on('JUMP_TO_PAGE', (tab) => opened.push(tab));

beforeEach(() => {
  calls = [];
  opened = [];
  // The host has to be connected before the dispatchers start, or the `channelReady` that the last
  // test expects could be missed.
  connectTestHost().handle('zq.flarn.io/broadcast.native', (method) => void calls.push(method));
  zqLinkEventDispacher.register('home_page', launchEventDispacher.onLink);
  zqLinkEventDispacher.register('moment_detail', launchEventDispacher.onLink);
  zqLinkEventDispacher.init();
  launchEventDispacher.init();
});

// The bus outlives a test, so what `init` has set up must go before the next test sets it up
// again.
afterEach(() => {
  zqLinkEventDispacher.dispose();
  launchEventDispacher.dispose();
});

/** True stands for the loaded families, a text for an invitation that is opened or closed. */
test.each([
  { name: 'waits for the families', events: [moment], expected: [] },
  {
    name: 'opens its moment once they are there',
    events: [moment, true],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'opens its family at once after that',
    events: [true, family],
    expected: [{ family_id: 'f1' }, 0],
  },
  {
    name: 'takes nothing from the one that it replaces',
    events: [moment, { biztype: 'moment_detail', family_id: 'f1' }, true],
    expected: [],
  },
  {
    name: 'takes nothing from the one before',
    events: [true, moment, { biztype: 'moment_detail', family_id: 'f1' }],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'opens no moment over an invitation, nor later',
    events: ['open', moment, true, moment, family, 'close'],
    expected: [{ family_id: 'f1' }, 0],
  },
  {
    name: 'opens its moment once the invitation is answered',
    events: ['open', true, 'close', moment],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'of an unknown kind is dropped',
    events: [true, { biztype: 'other' }, {}],
    expected: [],
  },
])('a link $name', ({ events, expected }) => {
  for (const event of events) {
    if (event === 'open') busyRoute.current = appNavigator.push({ view: () => null });
    else if (event === 'close') busyRoute.current?.close();
    else if (event === true) eventBus.emit('family_init_finish', false);
    else eventBus.emit('ZQLINK_SEND_BIZ_PARAM', event as LinkPayload);
  }
  expect(opened).toEqual(expected);
});

test('the host delivers links once it is told, and none is taken when the album has gone', async () => {
  // Polls because the message may reach the host after the set-up has returned. The comparison
  // also fails if it is sent twice.
  await expect.poll(() => calls).toEqual(['channelReady']);
  // `afterEach` disposes both once more, so `dispose` has to bear a second call.
  zqLinkEventDispacher.dispose();
  launchEventDispacher.dispose();
  // Would let a waiting link through and, with the next line, open family f1 and tab 0 if a
  // dispatcher still listened.
  eventBus.emit('family_init_finish', false);
  eventBus.emit('ZQLINK_SEND_BIZ_PARAM', family);
  expect(opened).toEqual([]);
});
