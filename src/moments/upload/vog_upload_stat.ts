/*
 * Turns the progress of backups into tracking events. Figures of a whole run, of a single file and
 * of a hand-over to the uploader each have their own method, which picks the parameters, passes
 * them through toTexts and gives them to the shared tracker. Whoever calls statRun can wait for
 * it, while the other two return at once and leave the sending to itself.
 */
import { FamilyModel } from '../../family/family_model';
import { UploadState } from '../../platform/host_api/upload_channel';
import { lifecycle } from '../../platform/lifecycle';
import { ULog } from '../../shell/plugins/ulog';
import { toDoubleText } from '../../shell/utils/value_text';
import { UserTrack } from '../../telemetry/user_track';
import type { MomentItem } from '../media/moment_item';
import type { UploadReport } from './upload_report';

/**
 * These names are sent as they are and also select the parameters in statRun, so a new one needs
 * an entry there too.
 */
type RunEvent =
  | 'uploadstart'
  | 'uploadadd'
  | 'upload30s'
  | 'uploadresume'
  | 'uploadretry'
  | 'uploaddone'
  | 'uploaderror';

/** How far the backup of a family is. */
interface UploadRun {
  readonly familyId: string;
  /** The family's last scan, in the words of the statistics. */
  readonly scanType: string;
  /** Counts files, so a video twice: it brings its cover. */
  readonly mediaCount: number;
  readonly videoCount: number;
  readonly momentCount: number;
  /** Percent. */
  readonly progress: number;
  /** Of all uploads together, in milliseconds. */
  readonly totalTime: number;
  /** Counts files too. */
  readonly failedCount: number;
}

/** How long a hand-over to the uploader and its steps have taken, in milliseconds. */
interface PreCreateTimes {
  readonly total: number;
  readonly momentAdd: number;
  readonly momentUpdate: number;
  readonly uploadAdd: number;
  readonly queueAdd: number;
}

const track = new UserTrack('kirn', { spmb: 'any', pageName: 'any' });

/** How backups go. */
export const VogUploadStat = {
  // Looks up the family first, since its role goes into each event, and tells nothing if it is
  // gone.
  async statRun(event: RunEvent, run: UploadRun) {
    // What comes while the first scan runs belongs to the start.
    if (event === 'uploadadd' && run.scanType === 'firsttime') return;
    const family = await FamilyModel.getFamily(run.familyId);
    if (!family) return;
    const { familyId: familyid, scanType: type, progress } = run;
    const { mediaCount: totalamount, videoCount: videoamount, momentCount: totalmo } = run;
    // Read after the family has been awaited, so it tells where the app is at that moment and not
    // when the call was made.
    const apptype = lifecycle.isAppInBackground ? 'background' : 'foreground';
    const kinship = family.statRoleType;
    const amounts = { totalamount, videoamount };
    const end = { kinship, totalmo };
    // The parameters for each event are built on every call and one set is picked by name below.
    // They differ on purpose: a resume carries no moment count, for example, and a retry sends its
    // progress as the plain number.
    const params = {
      uploadstart: { type, apptype, ...amounts, ...end },
      uploadadd: { type, ...amounts, addedamount: 0, addedvideo: 0, ...end },
      upload30s: { type, ...amounts, percentage: toDoubleText(progress), speed: 0, ...end },
      uploadresume: { apptype, ...amounts, breakpoint: toDoubleText(progress), kinship },
      uploadretry: { totalamount, apptype, videoamount, errorpoint: progress, ...end },
      uploaddone: {
        type,
        apptype,
        ...amounts,
        speed: 0,
        time: toDoubleText(run.totalTime / 1000),
        ...end,
      },
      uploaderror: { type, apptype, ...amounts, erroramount: run.failedCount, ...end },
    };
    await track.custom(event, toTexts({ ev_ct: 'upload', familyid, ...params[event] }));
  },

  /** Tells of the start and the end of each file. */
  statFile(report: UploadReport) {
    // Fields that a report lacks get a default here, so the event has the same keys whatever the
    // uploader has filled in.
    const { recordId: record_id, state, fid = '', failCode = 0, failMsg = '' } = report;
    const { contentType = '', parentId = '', spaceId = '', totalTime = 0 } = report;
    const hasFailed = state === UploadState.Failed;
    const hasEnded = hasFailed || state === UploadState.Uploaded;
    // States between or before these two moments are dropped, so a file that goes through gives
    // one "begin" and one "end".
    if (state !== UploadState.Started && !hasEnded) return;
    const file = {
      content_type: contentType,
      total_size: report.totalSize,
      momentid: parentId,
      familyid: spaceId,
    };
    // A total time of 9 gives 2 and one of 10 gives 1. A report without a time counts as 0 and so
    // gives 2 as well. A failure overrides both with 0.
    const success = totalTime < 10 ? 2 : 1;
    const params = hasEnded
      ? {
          result_code: hasFailed ? 0 : success,
          fail_code: failCode,
          fail_msg: failMsg,
          action: 'end',
          ...file,
          fid,
          total_time: totalTime,
          compress_time: report.compressTime,
          icloud_download_time: report.icloudDownloadTime ?? 0,
        }
      : { action: 'begin', ...file };
    const texts = toTexts({ ev_ct: 'upload_tech', record_id, ...params });
    void track.originalCustom('upload_perf_counting', texts);
    // Failures go to the log as well, with the ids and the message needed to find the file.
    if (hasFailed) {
      ULog.i(
        'UploadStat',
        `uploadPerfComplete error : momentid = ${parentId}, = ${fid}, failCode = ${failCode},failMsg = ${failMsg}`,
      );
    }
  },

  preCreateMomentStat(familyId: string, moments: readonly MomentItem[], times: PreCreateTimes) {
    // Videos are added once more on top of the medias: a moment with three medias, one of them a
    // video, counts as 4.
    const counts = moments.map((moment) => moment.medias.length + moment.getVideoMediaCount());
    const params = {
      familyid: familyId,
      media_count: counts.reduce((sum, count) => sum + count, 0),
      total_time: times.total,
      moment_add_time: times.momentAdd,
      moment_update_time: times.momentUpdate,
      upload_add_time: times.uploadAdd,
      moment_queue_add_time: times.queueAdd,
    };
    void track.custom('precreate_perf', toTexts(params));
  },
};

/**
 * Makes each value a text. Undefined and null become an empty text, but 0 stays "0", which is why
 * the test is for a missing value and not for a falsy one.
 */
function toTexts(values: Record<string, string | number | undefined>) {
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, `${value ?? ''}`]));
}
