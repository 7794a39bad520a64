import type { DateItem } from './date_item';
import { MediaItem } from './media_item';

/** How the ids begin that this phone has given. Older apps had shorter ones, and used them again. */
export const onceId = 'local-once-';

const createLocalId = () => onceId + crypto.randomUUID();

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

  /**
   * A copy that shares nothing but the day. Its id is its own, so that the server takes what is published
   * again for another moment, whatever has become of the first.
   */
  clone() {
    const copy = MomentItem.buildMoment(this.momentTime);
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
