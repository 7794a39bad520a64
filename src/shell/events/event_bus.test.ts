/*
 * Checks how the shared event bus takes in broadcasts of the host and in which order it calls its
 * listeners. Both tests use the one `eventBus`, so the first must run before anything else has
 * added a listener.
 */
import { expect, test } from 'vitest';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { eventBus } from './event_bus';

test('from the first listener on, broadcasts of the host arrive like events of the app', async () => {
  const phone = connectTestHost();
  const broadcast = (event: unknown) => phone.call('zq.flarn.io/broadcast', 'event', event);
  // Nobody listens on the channel yet, so the call itself fails.
  await expect(broadcast({ key_event: 'ZQLINK_SEND_BIZ_PARAM' })).rejects.toThrow();

  const heard: unknown[] = [];
  eventBus.on('ZQLINK_SEND_BIZ_PARAM', (data) => heard.push(data));
  await broadcast({ key_event: 'ZQLINK_SEND_BIZ_PARAM', key_data: { biztype: 'home_page' } });
  await broadcast(null);
  await broadcast({ key_data: {} });
  await broadcast({ key_event: 'ZQLINK_SEND_BIZ_PARAM', key_data: 'text' });
  // Data of a wrong kind is reported as an error and reaches no listener. Null and an event
  // without a name are dropped silently, which leaves two events heard.
  expect(takeErrors()).toEqual([new TypeError('"key_data" is of another kind: string')]);
  await broadcast({ key_event: 'ZQLINK_SEND_BIZ_PARAM' });

  expect(heard).toEqual([{ biztype: 'home_page' }, undefined]);
});

test('the newest listener hears first, and none disturbs the walk', () => {
  const heard: string[] = [];
  const oldest = () => heard.push('oldest');
  // Changes the list while it is being walked. `emit` walks a reversed copy, so `late` has to wait
  // for the next event.
  const once = () => {
    heard.push('once');
    eventBus.off('EVENT_VOG_FAMILY_CREATED', once);
    eventBus.on('EVENT_VOG_FAMILY_CREATED', () => heard.push('late'));
  };
  eventBus.on('EVENT_VOG_FAMILY_CREATED', oldest);
  eventBus.on('EVENT_VOG_FAMILY_CREATED', oldest);
  eventBus.on('EVENT_VOG_FAMILY_CREATED', once);

  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  expect(heard.splice(0)).toEqual(['once', 'oldest', 'oldest']);

  // Takes away one of the two entries of `oldest`, so it is heard once more, after the newer
  // `late`.
  eventBus.off('EVENT_VOG_FAMILY_CREATED', oldest);
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  expect(heard.splice(0)).toEqual(['late', 'oldest']);

  eventBus.off('EVENT_VOG_FAMILY_CREATED');
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  expect(heard).toEqual([]);
});
