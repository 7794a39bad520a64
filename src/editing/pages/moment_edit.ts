import type { FamilyItem } from '../../family/family_item';
import { MomentManager } from '../../moments/engine/moment_manager';
import type { DateItem } from '../../moments/media/date_item';
import { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { ChangeNotifier } from '../../platform/change_notifier';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route } from '../../toolkit/navigator/route';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { DataHelper } from './data_helper';

export interface MomentEditOptions {
  readonly familyItem: FamilyItem;
  /** What becomes moments. Without any, the newest medias of the phone do. */
  readonly selectMedias?: readonly MediaItem[];
  /** Whether the daily scan has found them. */
  readonly fromScanIncrease?: boolean;
}

/** So many photos and videos are offered to whoever has chosen none. */
const offeredCount = 30;

/** Medias on their way to becoming moments, on an open page. Tells when there are other moments. */
export class MomentEdit extends ChangeNotifier<void> {
  readonly familyItem: FamilyItem;
  readonly fromScanIncrease: boolean;
  /** In the order in which they are shown. */
  moments: readonly MomentItem[] = [];
  #dateItems: DateItem[] = [];
  #hasFailed = false;

  constructor(
    private readonly route: Route,
    private readonly options: MomentEditOptions,
  ) {
    super();
    const { familyItem, selectMedias = [], fromScanIncrease = false } = options;
    this.familyItem = familyItem;
    this.fromScanIncrease = fromScanIncrease;
    if (selectMedias.length > 0) this.#group(selectMedias);
    else this.#askForPhotos();
  }

  get hasNotEmptyMomentContent() {
    return this.moments.some(({ momentContent }) => momentContent);
  }

  /** The page closes with its last moment. */
  deleteMoment(moment: MomentItem) {
    if (this.moments.length <= 1) {
      this.close();
      return;
    }
    DataHelper.deleteMomentInDateList(this.#dateItems, moment);
    this.#tell();
  }

  /** Within its new day the moment comes after all others. */
  changeMomentTime(moment: MomentItem, time: number) {
    moment.momentTime = time;
    DataHelper.deleteMomentInDateList(this.#dateItems, moment);
    DataHelper.insertMomentInDateList(this.#dateItems, moment);
    this.#tell();
  }

  /** Publishes all moments. Gives whether the backup has them. */
  async submitAllMoments() {
    const { familyItem, moments, fromScanIncrease } = this;
    const options = { fromScanIncrease, manualAdd: true };
    const { familyId = '' } = familyItem;
    const isDone = await MomentManager.addMomentList(familyId, moments, options).catch(reportError);
    this.#hasFailed = !isDone;
    return isDone;
  }

  /**
   * What the daily scan has found isn't offered again, whether or not it was published. Whoever gives up
   * after a failure still wants it.
   */
  close() {
    this.route.close();
    const { familyItem, fromScanIncrease, selectMedias = [] } = this.options;
    if (!fromScanIncrease || this.#hasFailed) return;
    void ScanIncreaseManager.settleMedias(familyItem.familyId ?? '', selectMedias);
  }

  #askForPhotos() {
    let isAnswered = false;
    // An answer comes right after the end of the explanation. Whoever just goes back gives none.
    const unsubscribe = appNavigator.changes.subscribe(async ({ type, previous }) => {
      if (type !== 'pop' || previous !== this.route) return;
      await Promise.resolve();
      if (!isAnswered) this.close();
    });
    void this.route.result.then(unsubscribe);
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      isAnswered = true;
      if (isGranted) void this.#loadLocalMedias();
      else this.close();
    });
  }

  async #loadLocalMedias() {
    const answer = await JuxMediaPlugin.loadMediasWithOption({
      startTime: Date.now() / 1000,
      endTime: 0,
      startIndex: 0,
      expectCount: offeredCount,
    });
    const medias = answer?.medias?.map((json) => MediaItem.fromJson(json)) ?? [];
    this.#group(medias.filter(({ path, localIdentifier }) => path || localIdentifier));
  }

  #group(medias: readonly MediaItem[]) {
    this.#dateItems = DataHelper.groupMedias(medias);
    this.#tell();
  }

  #tell() {
    this.moments = this.#dateItems.flatMap(({ moments }) => moments);
    this.notify();
  }
}
