import { FamilyModel } from '../../family/family_model';
import { getFamilyIds } from '../../family/get_families';
import { SwitchCode } from '../queue/queue_state';
import { getFailedRecordIds } from '../queue/upload_units';
import { QivUploader } from '../upload/qiv_uploader';
import { resumeUploads } from './moment_copies';
import { momentNotifier } from './moment_notifier';
import { findMomentItem, momentQueue } from './moment_stores';
import { takeUpMoments } from './open_moments';
import { statRun } from './stat_run';

/**
 * Pauses or resumes the backup of a family, or of all. Nothing in here waits, so no code can overtake
 * another.
 */
export function followSwitch(code: SwitchCode, onlyFamilyId?: string) {
  for (const familyId of onlyFamilyId ? [onlyFamilyId] : getFamilyIds(FamilyModel.lastFamilies)) {
    const recordIds = momentQueue.currentUploadingRecordIdList(familyId);
    if (code === SwitchCode.running) resume(familyId, recordIds);
    else if (recordIds.length > 0) void QivUploader.pauseUploads(recordIds);
    // The server may still have to hear of some, and whoever stops the backup means these, too.
    if (code === SwitchCode.mobileNetwork) void takeUpMoments(familyId);
    momentQueue.setActiveNotifyState(familyId, code);
    momentNotifier.onMomentQueueState(familyId, momentQueue.currentActiveState(familyId));
  }
}

function resume(familyId: string, recordIds: readonly string[]) {
  if (recordIds.length > 0) {
    statRun('uploadresume', familyId);
    void QivUploader.resumeUploads(recordIds);
  }
  void takeUpMoments(familyId);
}

/** So long a server in trouble gets, in milliseconds. */
const recoveryTime = 30_000;

const waitingFamilies = new Set<string>();

/** Has a family's backup go on after a lost answer. An app that stays open may have no resume for days. */
export function takeUpLater(familyId: string) {
  if (waitingFamilies.has(familyId)) return;
  waitingFamilies.add(familyId);
  setTimeout(() => {
    waitingFamilies.delete(familyId);
    // Nobody may be logged in any more.
    if (getFamilyIds(FamilyModel.lastFamilies).includes(familyId)) void takeUpMoments(familyId);
  }, recoveryTime);
}

/** Has all failed files of a family uploaded after all. Where it may not upload now, they wait. */
export function retryCurrentMomentQueue(familyId: string) {
  const moments = momentQueue.currentMomentItemList(familyId);
  const recordIds = getFailedRecordIds(moments);
  if (recordIds.length > 0) statRun('uploadretry', familyId);
  momentQueue.retryActiveItem(familyId);
  goOn(familyId, recordIds);
}

/** The same for one moment. */
export function retryMomentItem(familyId: string, momentId: string) {
  const moment = findMomentItem(familyId, momentId);
  if (!moment) return;
  const recordIds = getFailedRecordIds([moment]);
  momentQueue.retryActiveMoment(moment);
  goOn(familyId, recordIds);
}

function goOn(familyId: string, recordIds: readonly string[]) {
  resumeUploads(familyId, recordIds);
  // Some may have no upload yet that could be resumed.
  void takeUpMoments(familyId);
}
