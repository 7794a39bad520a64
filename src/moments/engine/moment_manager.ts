import type { FamilyItem } from '../../family/family_item';
import { LoggedOutError, zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { findLostChange } from '../cards/own_changes';
import type { FeedItem } from '../feed_item';
import { MomentQueueEvent } from '../queue/moment_queue_notifier';
import { MomentQueueActiveState, MomentUploadState } from '../queue/queue_state';
import { QivUploader } from '../upload/qiv_uploader';
import { UploadSwitchConfig } from '../upload/upload_switch_config';
import {
  followSwitch,
  retryCurrentMomentQueue,
  retryMomentItem,
  takeUpLater,
} from './backup_control';
import { lostAnswers } from './call_about_moments';
import { deleteFeedItem, discardCurrentMomentQueue } from './delete_feed_item';
import { deleteFeedItemMedia, editFeedMoment } from './edit_feed_moment';
import { addMomentList } from './hand_over';
import { MomentCmdManager } from './moment_cmd_manager';
import { momentNotifier } from './moment_notifier';
import {
  findMomentItem,
  findMomentModel,
  momentQueue,
  openMomentModel,
  runEnds,
} from './moment_stores';
import { statRun } from './stat_run';
import { uploadProgress } from './upload_progress';
import { findMediaUploadStateByIdentifier, onUploadStateChange } from './upload_reports';

/** After a start the first screens come before the uploads, in milliseconds. */
const startDelay = 5000;

QivUploader.registerUploadListener((report) => void onUploadStateChange(report));
UploadSwitchConfig.subscribe(({ code, familyId }) => followSwitch(code, familyId));
lostAnswers.subscribe(takeUpLater);

runEnds.subscribe(({ familyId, active }) => {
  const isDone = active === MomentQueueActiveState.finished;
  statRun(isDone ? 'uploaddone' : 'uploaderror', familyId);
  UploadSwitchConfig.disableForceMobileState(familyId);
  uploadProgress.update(familyId);
});

momentQueue.momentQueueNotifier.subscribe(({ code, data }) => {
  if (code === MomentQueueEvent.ON_MOMENT_UPLOAD_STATE) {
    momentNotifier.onMomentUploadState(data.momentItem, data.success);
  } else if (code === MomentQueueEvent.ON_MOMENT_MEDIA_UPLOAD_RESULT) {
    momentNotifier.onMomentMediaUploadState(data.momentItem, data.mediaItem, data.success);
  } else {
    const isOfRun = code === MomentQueueEvent.ON_MOMENT_QUEUE_STATE;
    const { familyId = '' } = isOfRun ? data : data.momentItem;
    momentNotifier.onMomentQueueState(familyId, momentQueue.currentActiveState(familyId));
  }
});

/** For whom the host's components work. */
let boundUid: string | undefined;

zqAccountPlugin.changes.subscribe(() => {
  boundUid = undefined;
  uploadProgress.clear();
});

async function bindAccount() {
  const { uid = '' } = await zqAccountPlugin.currentAccountInfo();
  if (uid === boundUid) return;
  boundUid = uid;
  void QivUploader.setupConfig();
  void MomentCmdManager.setConfig(uid);
  momentNotifier.onInitFinish();
}

/** The families' moments on this phone, and their backup. */
export const MomentManager = {
  momentNotifier,
  runEnds,

  /**
   * Opens what the phone has of these families, and then lets their backups go on. To be called with the
   * user's families after each login, and whenever there are others.
   */
  async loadAllFamilyData(families: readonly FamilyItem[]) {
    try {
      await bindAccount();
    } catch (error) {
      if (error instanceof LoggedOutError) return;
      throw error;
    }
    for (const { familyId } of families) {
      if (!familyId) continue;
      // The others are fine, and the next call tries again.
      await openMomentModel(familyId).catch(reportError);
      await findLostChange(familyId);
    }
    setTimeout(() => UploadSwitchConfig.appStart(), startDelay);
  },

  findMomentModel,
  findMomentItem,
  findMediaUploadStateByIdentifier,

  addMomentList,
  editFeedMoment,
  deleteFeedItem,
  deleteFeedItemMedia,

  /** The families' runs, for whoever shows how far they are. */
  momentQueueModel: momentQueue,

  retryCurrentMomentQueue,
  retryMomentItem,
  discardCurrentMomentQueue,

  /** Lets a family use the mobile network until its run ends. */
  forceMobileUpload: (familyId: string) => UploadSwitchConfig.enableForceMobileState(familyId),

  /** Whether the card's moment still waits for files of this phone. */
  isExistInUploadQueue({ familyId = '', id }: FeedItem) {
    const moments = momentQueue.currentMomentItemList(familyId);
    const moment = moments.find(({ momentId }) => momentId === id);
    return Boolean(
      moment && momentQueue.getMomentItemUploadState(moment) !== MomentUploadState.done,
    );
  },

  /** For the end of a first scan, whose hand-overs don't tell the statistics. */
  statStartUpload: (familyId: string) => statRun('uploadstart', familyId),
};
