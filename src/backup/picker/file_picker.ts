import type { FamilyItem } from '../../family/family_item';
import { filePickerNotifier } from '../../interactions/viewer/file_picker_notifier';
import { MomentManager } from '../../moments/engine/moment_manager';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { ChangeNotifier } from '../../platform/change_notifier';
import { UploadState } from '../../platform/host_api/upload_channel';
import type { Route } from '../../toolkit/navigator/route';
import { newMomentEditor } from '../publish/new_moment_editor';
import { FilePickerPageStat } from './file_picker_page_stat';

export interface FilePickerOptions {
  /** For whom the user picks. */
  readonly familyItem: FamilyItem;
  /** Whether the medias become new moments. Otherwise whoever has opened the page gets them. */
  readonly firstPage?: boolean;
  /** What is picked already. The page changes this very list. */
  readonly selectMedias?: MediaItem[];
}

/** What the user picks on an open page, and how that ends. Also tells when the backup has moved on. */
export class FilePicker extends ChangeNotifier<void> {
  readonly familyItem: FamilyItem;
  readonly stat: FilePickerPageStat;
  readonly #isFirstPage: boolean;
  readonly #selectMedias: MediaItem[];
  readonly #initialMedias: readonly MediaItem[];

  constructor(
    private readonly route: Route,
    { familyItem, firstPage = true, selectMedias = [] }: FilePickerOptions,
  ) {
    super();
    this.familyItem = familyItem;
    this.stat = new FilePickerPageStat(familyItem);
    this.#isFirstPage = firstPage;
    this.#selectMedias = selectMedias;
    this.#initialMedias = [...selectMedias];
    const unfollow = momentNotifier.subscribe(() => this.notify());
    void route.result.then(unfollow);
    // Soon after a start nobody knows yet what the backup has.
    openMomentModel(familyItem.familyId ?? '').then(() => this.notify(), reportError);
  }

  get count() {
    return this.#selectMedias.length;
  }

  get completeTitle() {
    return this.count > 0 ? `完成(${this.count})` : '完成';
  }

  isSelected(media: MediaItem) {
    return this.#selectMedias.some((other) => isSame(other, media));
  }

  select(media: MediaItem, isSelected: boolean) {
    const place = this.#selectMedias.findIndex((other) => isSame(other, media));
    if (isSelected === place >= 0) return;
    if (isSelected) {
      void media.checkLoadThumbnailMedia();
      this.#selectMedias.push(media);
    } else {
      this.#selectMedias.splice(place, 1);
    }
    filePickerNotifier.onMediaSelected(this.count, this.completeTitle);
    this.notify();
  }

  /** That of its upload for this family, `notQueued` if there is none. */
  getUploadState(media: MediaItem) {
    const { familyId = '' } = this.familyItem;
    return MomentManager.findMediaUploadStateByIdentifier(familyId, getMediaKey(media));
  }

  /** What to tell the user who selects a media that the backup knows. */
  getBackupNote(media: MediaItem) {
    const state = this.getUploadState(media);
    if (state === UploadState.Uploaded) return '当前选中文件已备份';
    const isRunning = state === UploadState.Created || state === UploadState.Started;
    return isRunning ? '当前选中文件正在备份' : undefined;
  }

  cancel() {
    this.route.close(this.#initialMedias);
  }

  complete() {
    this.stat.statCompleteButtonClick();
    if (!this.#isFirstPage) {
      this.route.close(this.#selectMedias);
    } else if (this.count > 0 && this.route.isOpen && newMomentEditor.open) {
      const { familyItem } = this;
      newMomentEditor.open({
        familyItem,
        selectMedias: this.#selectMedias,
        fromScanIncrease: false,
      });
      this.route.close();
    }
  }
}

/** An editor may bring a media that was read at another time. */
function isSame(a: MediaItem, b: MediaItem) {
  if (a.path && a.path === b.path) return true;
  return Boolean(a.localIdentifier) && a.localIdentifier === b.localIdentifier;
}
