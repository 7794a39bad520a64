import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { appRouter } from '../router/router';
import { eventBus } from './event_bus';
import { launchEventDispacher } from './launch_event_dispacher';
import { zqLinkEventDispacher } from './zq_link_event_dispacher';

const family = { biztype: 'home_page', family_id: 'f1' };
const moment = { biztype: 'moment_detail', family_id: 'f2', moment_id: 'm1' };
const momentPage = '/flarn/momentDetailPage?momentid=m1&familyid=f2';

let calls: string[];
let opened: unknown[];

appNavigator.openContainer({ id: '1', name: 'home' }, { view: () => null });
appRouter.define('/flarn/momentDetailPage', { handler: { handlerFunc: () => null } });
appNavigator.changes.subscribe(({ route }) => opened.push(route.name));
eventBus.on('EVENT_VOG_SWITCH_FAMILY', (data) => opened.push(data));

beforeEach(() => {
  calls = [];
  opened = [];
  connectTestHost().handle('zq.flarn.io/broadcast.native', (method) => void calls.push(method));
  zqLinkEventDispacher.register('home_page', launchEventDispacher.onLink);
  zqLinkEventDispacher.register('moment_detail', launchEventDispacher.onLink);
  zqLinkEventDispacher.init();
  launchEventDispacher.init();
});

afterEach(() => {
  zqLinkEventDispacher.dispose();
  launchEventDispacher.dispose();
});

/** A truth value stands for the loaded families, with or without an invitation dialog. */
test.each([
  { name: 'waits for the families', events: [moment], expected: [] },
  {
    name: 'opens its moment once they are there',
    events: [moment, false],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'opens its family at once after that',
    events: [false, family],
    expected: [{ family_id: 'f1' }],
  },
  {
    name: 'takes nothing from the one that it replaces',
    events: [moment, { biztype: 'moment_detail', family_id: 'f1' }, false],
    expected: [],
  },
  {
    name: 'takes nothing from the one before',
    events: [false, moment, { biztype: 'moment_detail', family_id: 'f1' }],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'opens no moment over an invitation, nor later',
    events: [moment, true, moment, family],
    expected: [{ family_id: 'f1' }],
  },
  {
    name: 'goes by the first loading of the families',
    events: [false, true, moment],
    expected: [{ family_id: 'f2' }, momentPage],
  },
  {
    name: 'of an unknown kind is dropped',
    events: [false, { biztype: 'other' }, {}],
    expected: [],
  },
])('a link $name', ({ events, expected }) => {
  for (const event of events) {
    if (typeof event === 'boolean') eventBus.emit('family_init_finish', event);
    else eventBus.emit('ZQLINK_SEND_BIZ_PARAM', event);
  }
  expect(opened).toEqual(expected);
});

test('the host delivers links once it is told, and none is taken when the album has gone', async () => {
  await vi.waitFor(() => expect(calls).toEqual(['channelReady']));
  zqLinkEventDispacher.dispose();
  launchEventDispacher.dispose();
  eventBus.emit('family_init_finish', false);
  eventBus.emit('ZQLINK_SEND_BIZ_PARAM', family);
  expect(opened).toEqual([]);
});
