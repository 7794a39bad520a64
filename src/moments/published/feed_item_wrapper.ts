import type { FeedItem } from '../feed_item';
import { ItemViewType, type MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { FeedMediaWrapper } from './feed_media_wrapper';
import { findLocalMedia } from './find_local_media';

/** A published moment, and what the user changes about it. The moment itself stays as it is. */
export class FeedItemWrapper {
  /** The new text, if there is one. */
  content?: string;
  /** The new time, in epoch milliseconds. */
  publishTime?: number;
  /** Has the server refuse the edit if somebody has changed the moment since. */
  revision?: string;
  /** In the order in which they are shown. */
  mediaWrappers: FeedMediaWrapper[];
  /** What the family has seen, and the user has taken out. */
  readonly deletedMediaWrappers: FeedMediaWrapper[] = [];

  constructor(
    readonly familyId: string | undefined,
    readonly feedItem: FeedItem,
    /** The phone's own copy, if it has one. */
    readonly momentItem?: MomentItem,
  ) {
    this.mediaWrappers = this.#images.map(
      (feedImage) =>
        new FeedMediaWrapper({
          feedImage,
          feedVideo: feedItem.findVideo(feedImage),
          mediaItem: findLocalMedia(momentItem, feedImage),
        }),
    );
  }

  get momentId() {
    return this.feedItem.id;
  }

  /** The highest index of the published medias. */
  get maxIndex() {
    return Math.max(0, ...this.#images.map(({ index = 0 }) => index));
  }

  /** The phone's own medias that the user has added, and a grid's cell for adding more. */
  get newAddedMedias() {
    return this.findNewAddMediaWrappers().flatMap(({ mediaItem }) => mediaItem ?? []);
  }

  get hasModifyMedias() {
    const wrappers = this.mediaWrappers.filter(
      ({ itemViewType }) => itemViewType !== ItemViewType.addMore,
    );
    const images = this.#images;
    return (
      wrappers.length !== images.length ||
      wrappers.some(({ feedImage }, place) => feedImage !== images[place])
    );
  }

  get hasModify() {
    const { content = '', publishTime } = this.feedItem;
    return (
      (this.content ?? content) !== content ||
      (this.publishTime ?? publishTime) !== publishTime ||
      this.hasModifyMedias
    );
  }

  get #images() {
    return (this.feedItem.thumbnails ?? []).flatMap((image) => image ?? []);
  }

  removeByDragDelete(index: number) {
    if (index < 0) return;
    const [removed] = this.mediaWrappers.splice(index, 1);
    if (removed && !removed.newAdded) this.deletedMediaWrappers.push(removed);
  }

  /** The phone's own medias among those that the user has taken out. */
  getDeletedMedia() {
    return this.deletedMediaWrappers.flatMap(({ mediaItem }) => mediaItem ?? []);
  }

  findNewAddMediaWrappers() {
    return this.mediaWrappers.filter(({ newAdded }) => newAdded);
  }

  /** Takes what the user has picked in place of what was added before. Who stays keeps its place. */
  addOrReplaceLocalMedia(picked: readonly MediaItem[]) {
    const medias = new Set<MediaItem | undefined>(picked);
    const kept = this.mediaWrappers.filter(
      ({ newAdded, mediaItem }) => !newAdded || medias.delete(mediaItem),
    );
    const added = [...medias].map((mediaItem) => new FeedMediaWrapper({ mediaItem }));
    this.mediaWrappers = [...kept, ...added];
  }
}
