/*
 * Runs the whole uploader against `TestUploadServer`, driven as the app drives it: through
 * messages on a channel, with the reports coming back the same way. Records, locks and hashing are
 * the real ones, so what one test leaves running can reach into the next. Most checks compare two
 * traces, the calls that the server noted and the states that the app was told, and they poll
 * because uploads go on after a command has been answered.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import { Messenger } from '../../src/platform/channels/messenger';
import type { UploadReport, UploadRequest } from '../../src/platform/host_api/upload_channel';
import { createPorts } from '../../src/platform/test_host';
import { App } from '../app';
import type { Account } from '../components/account';
import { EventLog } from '../event_log';
import { Settings } from '../settings';
import type { MediaFiles } from './find_file';
import { TestUploadServer } from './test_upload_server';
import { UploadFailure } from './upload_calls';
import { Uploader } from './uploader';

class TestAccount extends ChangeNotifier<void> {
  ticket: string | undefined = 'ticket 1';
  profile: { uid: string } | undefined = { uid: 'mama' };

  /**
   * A login gets a new ticket even for the same `uid`. The uploader compares tickets, so this
   * begins a new period and pauses what is under way.
   */
  change(uid?: string) {
    this.ticket = uid && crypto.randomUUID();
    this.profile = uid ? { uid } : undefined;
    this.notify();
  }
}

/** Photos by their paths, with what is in them. */
let photos: Record<string, string | Blob>;
let server: TestUploadServer;
let phone: ReturnType<typeof createPhone>;

function createPhone() {
  const log = new EventLog();
  const app = new App(log);
  const settings = new Settings();
  const account = new TestAccount();
  const gallery = {
    find: (path: string) => (path in photos ? { path, mimeType: 'image/jpeg' } : undefined),
    getFileToSend: async ({ path }: { path: string }) => new File([photos[path] ?? ''], path),
  } as unknown as MediaFiles;
  new Uploader(app, log, settings, account as unknown as Account, gallery);
  return { app, settings, account };
}

/** Starts the app on a phone. It hears the reports, and has set the uploader up. */
async function startApp({ app } = phone) {
  // Connecting a phone a second time is a new start of its app: the uploader lets go of its
  // uploads, and `reports` begins empty with the new messenger.
  const messenger = new Messenger();
  const reports: UploadReport[] = [];
  messenger.handle('jux_qiv_plugin', (_, report) => void reports.push(report as UploadReport));
  const [appPort, phonePort] = createPorts();
  messenger.connect(appPort);
  app.connect(phonePort);
  const call = (method: string, args: object) => messenger.call('jux_qiv_plugin', method, args);
  // The thread count is needed, since the uploader sends nothing at its initial width of 0. The
  // address can be empty because the replaced `call` doesn't read it.
  await call('setupConfig', { CONFIG_PRE_URL: '', CONFIG_THREAD_COUNT: 3 });
  return {
    call,
    reports,
    /** What the reports say, each in a few words. */
    get told() {
      // A report of a refusal reads `refused -1 410`, one of an arrived file `moment 3`, without a
      // code when that is 0.
      return reports.map(({ parent_id, state, fail_code }) =>
        [parent_id, state, ...(fail_code ? [fail_code] : [])].join(' '),
      );
    },
    /** Creates a record for each, and gives the ids. */
    async create(requests: Partial<UploadRequest>[], pause = false) {
      const data = requests.map((request) => ({ ...request, ext_info: { is_video_cover: false } }));
      const answer = await call('createUpload', { pause, data });
      return (answer as { data: { record_id: string }[] }).data.map(({ record_id }) => record_id);
    },
    command: (action: string, record_ids: string[]) => call('handleUpload', { action, record_ids }),
  };
}

/** Long enough for whatever is on its way. */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 200));

/**
 * Resolves on abort instead of rejecting. The server's own check of the signal then makes the held
 * call fail.
 */
const until = (signal?: AbortSignal) =>
  new Promise((resolve) => signal?.addEventListener('abort', resolve));

beforeEach(() => {
  photos = { a: 'a', b: 'b', c: 'c' };
  server = new TestUploadServer();
  phone = createPhone();
  // Ends the app so that it gives back the `uploader` lock. Otherwise the next test's first
  // `createUpload` would wait for it.
  return () => phone.app.disconnect();
});

test('a record is answered before there are reports on it, and the newest moment goes first', async () => {
  const app = await startApp();
  // With one file at a time the order of the reports shows the order of sending.
  await app.call('setupRealTimeConifg', { maxCount: 1 });
  const ids = await app.create([
    { parent_id: 'old', parent_time: 1, file_path: 'a' },
    { parent_id: 'new', parent_time: 2, file_path: 'b' },
    { parent_id: 'new', parent_time: 2, file_path: 'c' },
  ]);
  // Sending starts in a timeout after the records are made, so the answer gets ahead of the first
  // report.
  expect(app.told).toEqual([]);
  await expect.poll(() => app.told).toHaveLength(6);
  // Between equal times the record added first wins, so `b` goes before `c`.
  expect(app.told).toEqual(['new 1', 'new 3', 'new 1', 'new 3', 'old 1', 'old 3']);
  expect(new Set(app.reports.map(({ record_id }) => record_id))).toEqual(new Set(ids));
});

test('after a start and a login a file rests until it is resumed, and then goes on where it was', async () => {
  const posted = vi.spyOn(Worker.prototype, 'postMessage');
  const photo = new Blob([new Uint8Array(9 * 1024 * 1024)]);
  photos = { big: photo };
  // Nine MiB go in pieces of four, from 0, 4194304 and 8388608, the last with one MiB.
  const pieces = ['4194304', '8388608'];
  const held = new Set(pieces);
  // The phone stops each of them once while it is on its way.
  server.hold = (call, signal) => {
    // `delete` gives true the first time only, so the repeated piece passes.
    if (held.delete(call)) return until(signal);
  };
  let app = await startApp();
  const ids = await app.create([{ parent_id: 'moment', file_path: 'big' }]);
  await expect.poll(() => server.calls).toContain(pieces[0]);

  app = await startApp();
  await aWhile();
  // The record was saved as started, so going on with it gives no second `moment 1`.
  expect(app.told).toEqual([]);
  await app.command('resume', ids);
  await expect.poll(() => server.calls).toContain(pieces[1]);

  phone.account.change('papa');
  // The record belongs to `mama`, so this neither sends nor reports anything.
  await app.command('resume', ids);
  await aWhile();
  expect(app.told).toEqual([]);
  phone.account.change('mama');
  await aWhile();
  expect(app.told).toEqual([]);
  await app.command('resume', ids);
  await expect.poll(() => app.told).toEqual(['moment 3']);

  // A stopped piece was not stored, so after a new `pre` it is sent again from the same offset:
  // `4194304`, `pre`, `4194304`, and likewise for 8388608.
  const again = pieces.flatMap((offset) => [offset, 'pre', offset]);
  expect(server.calls).toEqual(['pre', '0', ...again, 'finish']);
  expect(server.files).toEqual([{ fid: 'fid 1', content: photo }]);
  const hashed = posted.mock.calls.filter(([message]) => message instanceof File);
  // The hash is kept in the record and holds as long as the file's size is the same, so neither
  // the restart nor the logins cause another.
  expect(hashed).toHaveLength(1);

  app = await startApp();
  // An uploaded record is answered with its stored report, without a call to the server.
  await app.command('resume', ids);
  await expect.poll(() => app.reports).toHaveLength(1);
  expect(app.reports[0]).toMatchObject({
    fid: 'fid 1',
    content_type: 'image/jpeg',
    total_size: photo.size,
    total_time: expect.toSatisfy((time: number) => time > 0),
  });
});

test('what fails says why, and begins anew when it is resumed', async () => {
  server.hold = () => {
    throw new UploadFailure(410, 'The moment is deleted');
  };
  const app = await startApp();
  const ids = await app.create([{ parent_id: 'refused', file_path: 'a' }]);
  await expect.poll(() => app.told).toEqual(['refused 1', 'refused -1 410']);
  // No photo has the path `x`, so the phone itself fails it with code 1 before any call.
  ids.push(...(await app.create([{ parent_id: 'gone', file_path: 'x' }])));
  await expect.poll(() => app.told.slice(2)).toEqual(['gone 1', 'gone -1 1']);

  server.hold = () => {};
  photos.x = 'x';
  await app.command('resume', [...ids, 'unknown']);
  await expect.poll(() => app.told.slice(4)).toHaveLength(7);
  // Resuming reports in the order of the ids before anything is sent. The unknown record has no
  // moment to name, hence the leading space.
  expect(app.told.slice(4, 7)).toEqual(['refused 0', 'gone 0', ' -1']);
  // Both files are sent at the same time, so their reports can mix and are sorted first.
  expect(app.told.slice(7).sort()).toEqual(['gone 1', 'gone 3', 'refused 1', 'refused 3']);
});

test('a paused file and one without network send and report nothing', async () => {
  server.hold = (_, signal) => until(signal);
  const app = await startApp();
  // A record created paused is stored but not queued, so it needs a `resume` to be sent at all.
  const created = await app.create([{ parent_id: 'paused', file_path: 'a' }], true);
  const started = await app.create([
    { parent_id: 'first', file_path: 'b' },
    { parent_id: 'second', file_path: 'c' },
  ]);
  await expect.poll(() => server.calls).toEqual(['pre', 'pre']);
  await app.command('pause', started.slice(0, 1));
  // Losing the network stops uploads without pausing them. That is why `second` goes on by itself
  // later, while `first` waits for its `resume`.
  phone.settings.change({ network: 'none' });
  server.hold = () => {};
  await aWhile();
  expect(app.told).toEqual(['first 1', 'second 1']);

  phone.settings.change({ network: 'wifi' });
  await expect.poll(() => app.told.slice(2)).toEqual(['second 3']);
  await app.command('resume', [...created, ...started.slice(0, 1)]);
  // `first` was already told as started, so only its end is new, whereas `paused` reports both.
  await expect.poll(() => app.told.slice(3).sort()).toEqual(['first 3', 'paused 1', 'paused 3']);
});

test('a deleted video is dropped by phone and server, with its cover', async () => {
  server.hold = (call, signal) => {
    if (call === '0') return until(signal);
  };
  const app = await startApp();
  // The cover has to come right before its video, because `createRecords` links a video to the
  // record ahead of it.
  const data = [true, false].map((is_video_cover) => ({
    parent_id: 'moment',
    file_type: is_video_cover ? 'image' : 'video',
    ext_info: { is_video_cover },
    file_path: 'a',
    video_cover_file_path: undefined,
  }));
  photos.a = 'a video';
  const answer = await app.call('createUpload', { pause: false, data });
  expect(answer).toMatchObject({ data: data.map(({ ext_info }) => ({ ext_info })) });
  const [cover, video] = (answer as { data: { record_id: string }[] }).data;
  await expect.poll(() => server.calls).toContain('0');
  // Only the video is named. Its `cover_id` leads the uploader to the other record.
  await app.call('deleteUpload', { record_ids: [video?.record_id] });
  await expect.poll(() => server.calls).toContain('abort');
  // Emptied in place, since `told` reads this same array.
  app.reports.length = 0;
  await app.command(
    'resume',
    [cover, video].map((record) => record?.record_id ?? ''),
  );
  await expect.poll(() => app.told).toEqual([' -1', ' -1']);
});

test('a picture that a moment has twice is sent once', async () => {
  const app = await startApp();
  // Another path with the same content gives the same hash, and so the same lock and the same
  // upload.
  photos.b = 'a';
  await app.create([
    { parent_id: 'moment', file_path: 'a' },
    { parent_id: 'moment', file_path: 'b' },
  ]);
  await expect.poll(() => app.told).toHaveLength(4);
  expect(app.reports.slice(2).map(({ fid }) => fid)).toEqual(['fid 1', 'fid 1']);
  // The second record gets its turn once the first has finished, and its `pre` is answered with
  // the `fid`.
  expect(server.calls.filter((call) => call === '0')).toHaveLength(1);
});

test('a picture that a moment has twice arrives, also when one of its records is deleted halfway', async () => {
  const photo = new Blob([new Uint8Array(9 * 1024 * 1024)]);
  photos = { a: photo, b: photo };
  server.hold = (call, signal) => {
    if (call === '4194304') return until(signal);
  };
  const app = await startApp();
  const deleted = await app.create([{ parent_id: 'moment', file_path: 'a' }]);
  await expect.poll(() => server.calls).toContain('4194304');
  // The call already held keeps waiting for its own signal; this lets later ones through.
  server.hold = () => {};
  await app.create([{ parent_id: 'moment', file_path: 'b' }]);
  const isWaiting = async () => {
    const { pending = [] } = await navigator.locks.query();
    return pending.some(({ name }) => name?.startsWith('upload moment'));
  };
  // The second record must be queued for the lock before the deletion. It then gets the lock ahead
  // of the drop, goes on from 4194304 and finishes, and the drop finds a finished file.
  await expect.poll(isWaiting).toBe(true);
  await app.call('deleteUpload', { record_ids: deleted });
  await expect.poll(() => app.told).toEqual(['moment 1', 'moment 1', 'moment 3']);
  expect(server.files).toEqual([{ fid: 'fid 1', content: photo }]);
});

test('a second tab waits until the app in the first has ended', async () => {
  const first = await startApp();
  // Even an empty batch takes the `uploader` lock, which is all the first app is needed for.
  await first.create([], true);
  const otherPhone = createPhone();
  const second = await startApp(otherPhone);
  // Not awaited, because the answer can't come while the first app holds the lock.
  const ids = second.create([{ parent_id: 'moment', file_path: 'a' }]);
  await aWhile();
  // What the test before has deleted may still be told to the server.
  expect(server.calls).not.toContain('pre');
  phone.app.disconnect();
  expect(await ids).toHaveLength(1);
  await expect.poll(() => second.told).toEqual(['moment 1', 'moment 3']);
  // The clean-up after a test ends only `phone`, so this one has to give back the lock here.
  otherPhone.app.disconnect();
});
