/*
 * Checks the parameters of the tracked scan events against shared state that is filled in by hand,
 * with the tracker and the gallery count replaced. The first test compares whole events as text,
 * the second follows the saved record of a scan from saving to sending, and the last covers odd
 * answers from the gallery.
 */
import { beforeEach, expect, type MockInstance, onTestFinished, test, vi } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { lastScanType, ScanType } from '../../moments/engine/last_scan_type';
import { MomentItem } from '../../moments/media/moment_item';
import { buildPhoto } from '../../moments/stores/test_moments';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { UserTrack } from '../../telemetry/user_track';
import { scanState } from '../engine/scan_state';
import { EasterEggStatistics } from './easter_egg_statistics';
import { ScanDetectStats } from './scan_detect_stats';

let track: MockInstance<UserTrack['custom']>;

beforeEach(() => {
  // Spying on the prototype also reaches the tracker that the module under test has already
  // created at import.
  track = vi.spyOn(UserTrack.prototype, 'custom').mockResolvedValue(null);
  // The photo query gets 20 and the video query 3, so swapped amounts would show.
  vi.spyOn(JuxMediaPlugin, 'getMediasCount').mockImplementation(async ({ mediaTypes } = {}) => ({
    result: 'success',
    count: mediaTypes?.includes(1) ? 20 : 3,
  }));
  const familyItem = FamilyItem.of({ familyId: '5', roleType: 'mother' });
  lastScanType.set('5', ScanType.firstScan);
  // `scanState` is shared by the whole module graph, so a shallow copy of its fields is kept to
  // put back after the test.
  const { ...before } = scanState;
  Object.assign(scanState, { familyItem, progress: 40, momentCount: 2 });
  EasterEggStatistics.startStatic();
  onTestFinished(() => void Object.assign(scanState, before));
});

/** The last event as text. */
const getLast = () => {
  // Before any event the call is undefined, which the defaults turn into empty parameters. The
  // pairs end up joined by commas because the template turns the array into text.
  const [event, params] = track.mock.lastCall ?? [];
  return `${event} ${Object.entries(params ?? {}).map((entry) => entry.join('='))}`;
};

const head = 'ev_ct=scan,familyid=5,kinship=mom,type=firsttime';

test('events tell what the scan and its family are like when they go out', async () => {
  await ScanDetectStats.scanStart(23);
  expect(getLast()).toBe(
    `scan_start ${head},apptype=foreground,model=ZERevu,photoamount=20,videoamount=3,scanamount=23`,
  );

  // The single photo is what gives `processamount=1`.
  const moment = Object.assign(MomentItem.buildMoment(), { medias: [buildPhoto('/a')] });
  await ScanDetectStats.scan1Mo(moment);
  // Nothing has been counted yet, so the means are 0 / 0 and read NaN, and without a current media
  // `lastdate` is -1.
  expect(getLast()).toBe(
    `scan_mo ${head},apptype=foreground,model=ZERevu,switch=false,photoamount=20,videoamount=3,imageprocessamount=0,skipped=0,processamount=1,lastdate=-1,totaltime=0,totalalgotime=0,percentage=40,meanimagetime=NaN,meanvideotime=NaN,meanalgotime=NaN,decodemaxlength=512`,
  );

  // Part days are cut off and not rounded, so 2.9 days must come out as 2.
  const dateAdded = Date.now() - 2.9 * 86_400_000;
  // Over 4 detections, 3.9 seconds give a mean of 975 ms and 1.1 seconds one of 275 ms.
  Object.assign(EasterEggStatistics, {
    detectTotalCount: 4,
    detectTotalCost: 3.9,
    kpxTotalCost: 1.1,
    babyPoliceCount: 2,
    detectIsBabyTotalCount: 5,
    currentMediaItem: Object.assign(buildPhoto('/a'), { dateAdded }),
  });
  await ScanDetectStats.scan10s(true);
  expect(getLast()).toBe(
    `scan_10s ${head},model=ZERevu,switch=false,photoamount=20,videoamount=3,autoclose=true,closeamount=4,skipped=2,closepercentage=40,mo=2,finalamount=5,lastdate=2,meanimagetime=975,meanvideotime=975,meanalgotime=275,decodemaxlength=512`,
  );
});

test('a scan is told of once, at its end or else at the next start of the app', async () => {
  vi.useFakeTimers({ now: Date.now() + 20_000, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Saving runs on unawaited promises. A real timer turn, which the faked `Date` leaves alone,
  // lets them finish.
  const nextTurn = () => new Promise((resolve) => setTimeout(resolve));
  ScanDetectStats.trySaveScanDoneInfo();
  await nextTurn();
  // The next one has to wait longer.
  vi.advanceTimersByTime(9999);
  // At 9999 ms the save is still one short of its 10000 ms interval, so the record must keep the
  // 40 from before.
  scanState.progress = 60;
  ScanDetectStats.trySaveScanDoneInfo();
  await nextTurn();
  await ScanDetectStats.tryResendScanDoneInfoOnLaunch();
  // The first resend empties the record, so this one finds nothing to send.
  await ScanDetectStats.tryResendScanDoneInfoOnLaunch();
  expect(track).toHaveBeenCalledOnce();
  expect(getLast()).toContain(`scan_done ${head},apptype=foreground`);
  expect(getLast()).toMatch(/,percentage=40,.*,donereason=maxamount,hasdone=false$/);

  // Completes the interval, so a new record is saved. `scanDone` sends its own event and then
  // clears that record, so the resend after it adds no third event.
  vi.advanceTimersByTime(1);
  ScanDetectStats.trySaveScanDoneInfo();
  await ScanDetectStats.scanDone();
  expect(getLast()).toMatch(/,hasdone=true$/);
  await ScanDetectStats.tryResendScanDoneInfoOnLaunch();
  expect(track).toHaveBeenCalledTimes(2);
});

// A count is believed just with the result `success` and as a whole number. A refusal, a count
// given as text and no answer at all mean 0.
test.each([
  [{ result: 'success', count: 12 }, 12],
  [{ result: 'denied', count: 12 }, 0],
  [{ result: 'success', count: '12' }, 0],
  [null, 0],
])('the answer %j means %d media', async (answer, count) => {
  // The cast lets in answers that the declared type rules out.
  vi.mocked(JuxMediaPlugin.getMediasCount).mockResolvedValue(answer as never);
  expect(await ScanDetectStats.mediaAmount([1])).toBe(count);
});
