/*
 * Tries the gallery, detection and upload plugins against a test host, each on its own channel.
 * The gallery test looks at the arguments and order of the calls, the detection test at how
 * answers find their callbacks by id, and the upload test at who hears an event. The plugins are
 * objects of their modules, so each test connects a new host to the same ones.
 */
import { expect, test, vi } from 'vitest';
import type { Messenger } from '../../platform/channels/messenger';
import { JuxKpxBabyGender } from '../../platform/host_api/detection_channel';
import { connectTestHost } from '../../platform/test_host';
import { JuxKpxPlugin } from './jux_kpx_plugin';
import { JuxMediaPlugin } from './jux_media_plugin';
import { JuxQivPlugin } from './jux_qiv_plugin';

/** Writes down what the host is asked on a channel. */
function listen(host: Messenger, channel: string) {
  const asked: unknown[] = [];
  // Each entry is the pair of method and arguments, and the host answers null to everything.
  host.handle(channel, (...call) => {
    asked.push(call);
    return null;
  });
  return asked;
}

test('the gallery gets every key, and what has been looked at is told before what is asked', async () => {
  const asked = listen(connectTestHost(), 'jux_media_plugin');
  const filter = {
    startTime: null,
    endTime: null,
    detectPath: null,
    excludeLike: null,
    mediaTypes: [1, 3],
    minWidth: null,
    minHeight: null,
  };
  // `loadRecentMedias` sends only four keys of the filter, so the times and the path are left out
  // of what is expected.
  const { startTime: _, endTime: __, detectPath: ___, ...recent } = filter;
  const answers = [
    JuxMediaPlugin.getMediasCount(),
    JuxMediaPlugin.loadMediasWithOption({ startTime: 1.5, startIndex: 0 }),
    JuxMediaPlugin.loadRecentMedias({ index: 32, maxCount: 32 }),
  ];
  // Called last but expected first: it sends within this turn, while the three before it wait for
  // a timer.
  JuxMediaPlugin.removeMediaCache([]);
  await Promise.all(answers);
  expect(asked).toEqual([
    ['removeMediaCache', { mediaList: [] }],
    ['getMediasCount', filter],
    ['loadMediasWithOption', { ...filter, startTime: 1.5, startIndex: 0, expectCount: null }],
    ['loadRecentMedias', { index: 32, maxCount: 32, albumKey: null, ...recent }],
  ]);
});

test('each detection hears its own answer, and a media without a path is no baby at once', async () => {
  const host = connectTestHost();
  const asked = listen(host, 'jux_kpx_plugin');
  const heard: unknown[] = [];
  const detect = (path: string) =>
    JuxKpxPlugin.detectBaby(path, 384, undefined, [JuxKpxBabyGender.Girl], [1.5], 0, (data) => {
      heard.push([path, data]);
      return false;
    });
  // Nothing is awaited here, so the next line holds only if the callback is called before
  // `detectBaby` gives control back.
  void detect('');
  expect(heard).toEqual([['', { data: { result: [] } }]]);
  await Promise.all([detect('a'), detect('b')]);
  const [first, second] = asked.map((call) => (call as [string, { callbackId: number }])[1]);
  expect(first).toMatchObject({
    data: { mediaPath: 'a', babyGender: [2], threads: 4, mediaCacheKey: '', modelConfig: null },
  });
  expect(first).not.toHaveProperty('data.videoStrategy');
  // The second request is answered first, so answers handed out by order and not by id would end
  // up under the wrong path.
  for (const callbackId of [second?.callbackId, first?.callbackId]) {
    const data = { data: { result: [callbackId] } };
    await host.call('jux_kpx_plugin', 'onInvokeCallback', { callbackId, data });
  }
  // The first entry is the one for the empty path, checked above.
  expect(heard.slice(1)).toEqual([
    ['b', { data: { result: [second?.callbackId] } }],
    ['a', { data: { result: [first?.callbackId] } }],
  ]);
});

test('handlers hear of uploads until they are taken away, the newest first', async () => {
  const host = connectTestHost();
  const heard = vi.fn();
  const stop = JuxQivPlugin.onUploadStateChange(() => heard('old'));
  JuxQivPlugin.onUploadStateChange((event) => heard(event));
  await host.call('jux_qiv_plugin', 'onUploadStateChange', { state: 1 });
  stop();
  await host.call('jux_qiv_plugin', 'onUploadStateChange', { state: 3 });
  // Session events have a list of handlers of their own, so the one still registered for uploads
  // hears nothing of this.
  await host.call('jux_qiv_plugin', 'onUploadSessionStateChange', {});
  expect(heard.mock.calls).toEqual([[{ state: 1 }], ['old'], [{ state: 3 }]]);
});
