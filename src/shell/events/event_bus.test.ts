import { expect, test } from 'vitest';
import { MethodChannel } from '../../platform/channels/method_channel';
import { takeErrors } from '../../platform/test_errors';
import { connectTestHost } from '../../platform/test_host';
import { eventBus } from './event_bus';

test('from the first listener on, broadcasts of the host arrive like events of the app', async () => {
  const broadcasts = new MethodChannel('zq.flarn.io/broadcast', connectTestHost());
  const broadcast = (event: unknown) => broadcasts.invokeMethod('event', event);
  await expect(broadcast({ key_event: 'link' })).rejects.toThrow();

  const heard: unknown[] = [];
  eventBus.on('link', (data) => heard.push(data));
  await broadcast({ key_event: 'link', key_data: { biztype: 'home_page' } });
  await broadcast(null);
  await broadcast({ key_data: {} });
  await broadcast({ key_event: 'link', key_data: 'text' });
  expect(takeErrors()).toEqual([new TypeError('"key_data" is of another kind: string')]);
  await broadcast({ key_event: 'link' });

  expect(heard).toEqual([{ biztype: 'home_page' }, undefined]);
});

test('the newest listener hears first, and none disturbs the walk', () => {
  const heard: string[] = [];
  const oldest = () => heard.push('oldest');
  const once = () => {
    heard.push('once');
    eventBus.off('tab', once);
    eventBus.on('tab', () => heard.push('late'));
  };
  eventBus.on('tab', oldest);
  eventBus.on('tab', oldest);
  eventBus.on('tab', once);

  eventBus.emit('tab');
  expect(heard.splice(0)).toEqual(['once', 'oldest', 'oldest']);

  eventBus.off('tab', oldest);
  eventBus.emit('tab');
  expect(heard.splice(0)).toEqual(['late', 'oldest']);

  eventBus.off('tab');
  eventBus.emit('tab');
  expect(heard).toEqual([]);
});
