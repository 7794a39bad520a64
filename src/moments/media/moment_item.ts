import type { DateItem } from './date_item';
import { MediaItem } from './media_item';

let lastLocalId = 0;

/** No two moments get the same id, also when many are built within one millisecond. */
function createLocalId() {
  lastLocalId = Math.max(Date.now(), lastLocalId + 1);
  return `local-${lastLocalId}`;
}

/** A moment as this phone has it. Stores and pages share the same object. */
export class MomentItem {
  /** The day of the scan that has found it. */
  dateItem?: DateItem;
  familyId?: string;
  momentContent = '';
  /** In the order in which they are shown. */
  medias: MediaItem[] = [];
  isUploading = false;

  constructor(
    public momentTime: number | undefined,
    /** The server's, once it knows the moment. */
    public momentId: string,
  ) {}

  static buildMoment(momentTime?: number) {
    return new MomentItem(momentTime, createLocalId());
  }

  /** A copy that shares nothing but the day. */
  clone() {
    const copy = new MomentItem(this.momentTime, this.momentId);
    copy.dateItem = this.dateItem;
    copy.familyId = this.familyId;
    copy.momentContent = this.momentContent;
    copy.medias = this.medias.map((media) => MediaItem.fromJson(media.toJson()));
    return copy;
  }

  getVideoMediaCount() {
    return this.medias.filter((media) => media.isVideo).length;
  }

  getMediaByIndex(index: number) {
    return this.medias[index];
  }

  deleteMediaByIndex(index: number) {
    return index in this.medias ? this.medias.splice(index, 1)[0] : undefined;
  }
}
