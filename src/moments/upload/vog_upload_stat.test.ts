/*
 * Feeds reports and run figures to VogUploadStat and looks at what arrives at a test host, which
 * stands at the far end of both the tracking and the log channel. The checks therefore cover the
 * texts as they are sent, after numbers have been converted and gaps filled.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { UploadState } from '../../platform/host_api/upload_channel';
import { connectTestHost } from '../../platform/test_host';
import { UploadReport } from './upload_report';
import { VogUploadStat } from './vog_upload_stat';

const { Created, Started, Uploaded, Failed } = UploadState;

let told: { comName: string; params: Record<string, string> }[] = [];
const log = vi.fn();

beforeEach(() => {
  told = [];
  log.mockReset();
  const host = connectTestHost();
  host.handle('zq.flarn.io/userTrack', (_, event) => void told.push(event as (typeof told)[0]));
  host.handle('jux_ulog_plugin', (_, line) => log(line));
});

// The rows with 9 and 10 sit on either side of the limit that separates result code 2 from 1. The
// others cover a missing parent id, which becomes an empty text, and a failure without a code,
// which becomes "0".
test.each([
  [
    { state: Started, total_size: 5 },
    { action: 'begin', total_size: '5', momentid: '' },
  ],
  [
    { state: Uploaded, total_time: 9 },
    { action: 'end', result_code: '2', icloud_download_time: '0' },
  ],
  [
    { state: Uploaded, total_time: 10, fid: 'f' },
    { action: 'end', result_code: '1', fid: 'f' },
  ],
  [
    { state: Failed, fail_msg: 'lost' },
    { result_code: '0', fail_code: '0', fail_msg: 'lost' },
  ],
])('the report %j is told as %j', async (report, params) => {
  // A file that has merely been created is not told, so the single event expected below must come
  // from the second report.
  VogUploadStat.statFile(UploadReport.fromJson({ state: Created }));
  VogUploadStat.statFile(UploadReport.fromJson(report));
  await expect.poll(() => told).toHaveLength(1);
  expect(told[0]).toMatchObject({ comName: 'upload_perf_counting', params });
  expect(log).toHaveBeenCalledTimes(report.state === Failed ? 1 : 0);
});

test("a run's end is told with its figures, unless the family is gone", async () => {
  const family = FamilyItem.of({ familyId: 'f', roleType: 'mother' });
  vi.spyOn(FamilyModel, 'getFamily').mockImplementation(async (id) =>
    id === 'f' ? family : undefined,
  );
  const run = {
    familyId: 'f',
    scanType: 'firsttime',
    mediaCount: 5,
    videoCount: 1,
    momentCount: 2,
    progress: 100,
    totalTime: 12000,
    failedCount: 0,
  };
  // Dropped because additions during a first scan are not told; the next call is dropped because
  // its family can't be found. Just the third one arrives.
  await VogUploadStat.statRun('uploadadd', run);
  await VogUploadStat.statRun('uploaddone', { ...run, familyId: 'gone' });
  await VogUploadStat.statRun('uploaddone', run);
  expect(told).toHaveLength(1);
  expect(told[0]).toMatchObject({
    comName: 'uploaddone',
    params: { kinship: 'mom', time: '12.0', totalamount: '5', totalmo: '2', speed: '0' },
  });
});
