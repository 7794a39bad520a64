import { openMomentModel } from '../../moments/engine/moment_stores';
import type { DateItem } from '../../moments/media/date_item';
import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { getMediaKey, MomentModel } from '../../moments/stores/moment_model';
import { runOnce } from '../../moments/stores/run_once';
import { device } from '../../platform/device';
import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { dailyFinds } from './daily_finds';

/** In milliseconds. Scans find moments faster than the file could take single ones. */
const writeInterval = 300;

/** Hands moments to the backup. Gives whether it has them. */
type AddMomentList = (familyId: string, moments: readonly MomentItem[]) => Promise<boolean>;

/** What scans have found for a family. */
class ScanFlowInfo {
  readonly dateItems: DateItem[] = [];
  readonly momentList: MomentItem[] = [];
  /** Whether what is found outlives the app. */
  persistMode = false;
  /** While the backup takes them, they are in its store too. */
  isUploading = false;
  readonly momentModel: MomentModel;
  readonly #unstored: MomentItem[] = [];
  #lastWrite = Promise.resolve();

  /** Brings back what was found before the app was closed. */
  readonly initMomentModel = runOnce(async () => {
    await this.momentModel.loadFromDatabase();
    if (device.isIos) await this.#leaveOldPhone();
    this.momentList.splice(0, Infinity, ...this.momentModel.getMomentItems());
  });

  constructor(familyId: string) {
    this.momentModel = new MomentModel(familyId, 'scan_temp_moment_');
  }

  /**
   * If the app's data has come from another iPhone, this one can't show what was found there, as all photos
   * have other identifiers. The next scans find it again.
   */
  async #leaveOldPhone() {
    const { familyId } = this.momentModel;
    const key = `${familyId}-ScanResultPhone`;
    const phone = await JuxBaseframeworkPlugin.getXdvid();
    const lastPhone = preferences.getString(key);
    if (!phone || phone === lastPhone) return;
    if (lastPhone) {
      await dailyFinds.deleteMedias(familyId);
      await this.momentModel.clear();
    }
    preferences.set(key, phone);
  }

  /**
   * Copies the days that have moments. There may be thousands, so the others stay as they are: a moment
   * joins its day with its first media, and the day changes once more when it is complete.
   */
  followDays(days: readonly DateItem[], { dateItem: completed }: MomentItem) {
    const copies = days
      .filter(({ moments }) => moments.length > 0)
      .map((day, index) => {
        const copy = this.dateItems[index];
        const isSame = copy?.date === day.date && copy.moments.length === day.moments.length;
        return isSame && day !== completed ? copy : day.clone();
      });
    this.dateItems.splice(0, Infinity, ...copies);
  }

  /** What comes soon after another moment is written together with those that follow. */
  async store(moment: MomentItem) {
    this.#unstored.push(moment);
    await this.finishWriting();
    const moments = this.#unstored.splice(0);
    if (moments.length > 0) this.#lastWrite = this.#write(moments);
    await this.#lastWrite;
  }

  async #write(moments: readonly MomentItem[]) {
    await this.momentModel.addMomentList(moments);
    await new Promise((resolve) => setTimeout(resolve, writeInterval));
  }

  finishWriting() {
    return this.#lastWrite.catch(() => {});
  }

  reset() {
    this.dateItems.length = 0;
    this.momentList.length = 0;
  }
}

/**
 * The moments that scans have found, until the user has them uploaded or drops them. Pages and the
 * scan share the very lists.
 */
class ScanFlow {
  readonly #infos = new Map<string, ScanFlowInfo>();

  async scanningStart(
    familyId: string,
    { persistMode, clear }: { persistMode: boolean; clear: boolean },
  ) {
    const info = await this.#init(familyId);
    info.persistMode = persistMode;
    if (clear) await info.momentModel.clear();
  }

  /** Forgets what is shown, but not what is stored. */
  scanningReset(familyId: string) {
    this.#obtain(familyId).reset();
  }

  /** Takes a moment that is found, with the days that the scan has so far. */
  async insertMoment(familyId: string, moment: MomentItem, dateItems: readonly DateItem[]) {
    const info = await this.#init(familyId);
    info.momentList.push(moment);
    info.followDays(dateItems, moment);
    if (!info.persistMode) return;
    try {
      await info.store(moment);
    } catch (error) {
      // The next scan finds it again.
      remove(info.momentList, moment);
      throw error;
    }
  }

  /** The days of the scan that runs or ran last, without empty ones. */
  getScanningDateItems(familyId: string) {
    return this.#obtain(familyId).dateItems;
  }

  /** What the user has published in another way meanwhile is no longer among them. */
  async getMomentItems(familyId: string) {
    const info = await this.#init(familyId);
    if (!info.isUploading) await this.#dropPublished(info);
    return info.momentList;
  }

  async getMomentMediasCount(familyId: string) {
    const moments = await this.getMomentItems(familyId);
    return moments.reduce((count, { medias }) => count + medias.length, 0);
  }

  /** Whether moments wait for the user, also those of a scan before the last start. */
  async hasPersistMomentItems(familyId: string) {
    await this.getMomentItems(familyId);
    const { momentModel, persistMode, momentList } = this.#obtain(familyId);
    // Those that were found last are still being written.
    return momentModel.hasMomentItems() || (persistMode && momentList.length > 0);
  }

  /** Gives a function that tells whether a media waits for the user. In older apps it may have done so. */
  async findKnown(familyId: string) {
    const { momentModel } = await this.#init(familyId);
    return momentModel.findKnown();
  }

  /** The user drops one media. A moment goes with its last one. */
  async deleteMedia(familyId: string, moment: MomentItem, media: MediaItem) {
    const { momentList, momentModel } = await this.#init(familyId);
    remove(moment.medias, media);
    const isEmpty = moment.medias.length === 0;
    if (isEmpty) remove(momentList, moment);
    await settle(familyId, [media]);
    if (isEmpty) await momentModel.deleteMomentList([moment]);
    else await momentModel.updateMomentList([moment]);
  }

  /** Gives whether the backup has the moments. If not, they stay for another try. */
  async startUpload(familyId: string, addMomentList: AddMomentList) {
    const moments = await this.getMomentItems(familyId);
    if (moments.length === 0) return true;
    const info = this.#obtain(familyId);
    info.isUploading = true;
    try {
      if (!(await addMomentList(familyId, moments))) return false;
    } finally {
      info.isUploading = false;
    }
    // The backup has them, whatever becomes of this.
    await this.#clear(info).catch(reportError);
    return true;
  }

  /** The user drops all that waits. */
  async clearUpload(familyId: string) {
    const info = await this.#init(familyId);
    const medias = info.momentList.flatMap((moment) => moment.medias);
    await Promise.all([settle(familyId, medias), this.#clear(info)]);
  }

  async #clear(info: ScanFlowInfo) {
    info.reset();
    info.persistMode = false;
    await info.finishWriting();
    try {
      await info.momentModel.clear();
    } finally {
      eventBus.emit('SDM_EVENT_SCAN_RESULT_HANDLED');
    }
  }

  async #dropPublished({ momentModel, momentList }: ScanFlowInfo) {
    if (!momentModel.hasMomentItems()) return;
    const published = await openMomentModel(momentModel.familyId);
    const isLeft = (media: MediaItem) => !published.getMediaItem(getMediaKey(media));
    const changed = momentModel.getMomentItems().filter(({ medias }) => !medias.every(isLeft));
    if (changed.length === 0) return;
    for (const moment of changed) moment.medias = moment.medias.filter(isLeft);
    const empty = changed.filter(({ medias }) => medias.length === 0);
    for (const moment of empty) remove(momentList, moment);
    await momentModel.deleteMomentList(empty);
    await momentModel.updateMomentList(changed);
  }

  #obtain(familyId: string) {
    const info = this.#infos.get(familyId) ?? new ScanFlowInfo(familyId);
    this.#infos.set(familyId, info);
    return info;
  }

  async #init(familyId: string) {
    const info = this.#obtain(familyId);
    await info.initMomentModel();
    return info;
  }
}

export const ScanFlowModel = new ScanFlow();

/** No scan offers these medias again. */
async function settle(familyId: string, medias: readonly MediaItem[]) {
  const published = await openMomentModel(familyId);
  await published.settle(medias);
}

function remove<Entry>(list: Entry[], entry: Entry) {
  const index = list.indexOf(entry);
  if (index >= 0) list.splice(index, 1);
}
