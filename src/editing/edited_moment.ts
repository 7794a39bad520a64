import type { MediaItem } from '../moments/media/media_item';
import { MomentItem } from '../moments/media/moment_item';
import { TextureMediaProvider } from '../moments/media/texture_media_provider';
import type { FeedItemWrapper } from '../moments/published/feed_item_wrapper';
import type { FeedMediaWrapper } from '../moments/published/feed_media_wrapper';

/** A moment that is about to be published, or one that has been. Here is what the user sees of both. */
export type EditedMoment = MomentItem | FeedItemWrapper;

/** What a tile and its page in the viewer show. */
interface ShownMedia {
  /** Leads from the tile to the page, and back. */
  readonly heroTag: string;
  readonly cover: TextureMediaProvider;
  readonly mediaItem?: MediaItem;
  /** The server's copy in full size. */
  readonly url?: string;
  readonly playUrl: string;
  readonly momentId?: string;
}

/** As wide as a tile is on a phone, in pixels. */
const look = { localSize: 400 };

export const isNew = (moment: EditedMoment): moment is MomentItem => moment instanceof MomentItem;

export const getContent = (moment: EditedMoment) =>
  isNew(moment) ? moment.momentContent : (moment.content ?? moment.feedItem.content ?? '');

/** Nothing but blanks is no diary. */
export function setContent(moment: EditedMoment, text: string) {
  const content = text.trim() && text;
  if (isNew(moment)) moment.momentContent = content;
  else moment.content = content;
}

/** Epoch milliseconds. */
export const getTime = (moment: EditedMoment) =>
  (isNew(moment) ? moment.momentTime : (moment.publishTime ?? moment.feedItem.publishTime)) ??
  Date.now();

/** The moment's own list. */
export const getMedias = (moment: EditedMoment): (MediaItem | FeedMediaWrapper)[] =>
  isNew(moment) ? moment.medias : moment.mediaWrappers;

/** What the picker begins with: what the user himself has chosen for the moment. */
export const getChosenMedias = (moment: EditedMoment) =>
  isNew(moment) ? [...moment.medias] : moment.newAddedMedias;

/** Takes what the user has picked in place of what he had chosen before. */
export function replaceMedias(moment: EditedMoment, medias: readonly MediaItem[]) {
  if (isNew(moment)) moment.medias = [...medias];
  else moment.addOrReplaceLocalMedia(medias);
}

export function deleteMedia(moment: EditedMoment, index: number) {
  if (isNew(moment)) moment.deleteMediaByIndex(index);
  else moment.removeByDragDelete(index);
}

/** There is none for a media that is nowhere to be found. */
export function findShownMedia(moment: EditedMoment, index: number): ShownMedia | undefined {
  if (isNew(moment)) {
    const mediaItem = moment.medias[index];
    return (
      mediaItem && {
        heroTag: `${moment.momentTime}-${index}-${mediaItem.mediaItemKey}`,
        cover: new TextureMediaProvider(mediaItem, undefined, look),
        mediaItem,
        playUrl: mediaItem.path ?? '',
      }
    );
  }
  const { momentId } = moment;
  const media = moment.mediaWrappers[index];
  if (!media || media.noContent) return undefined;
  const { mediaItem, cloudImageUrl, originCloudImageUrl, feedVideo, videoPlayUrl } = media;
  return {
    heroTag: `${momentId}-${index}`,
    cover: new TextureMediaProvider(mediaItem, cloudImageUrl, look),
    mediaItem,
    url: originCloudImageUrl,
    // The viewer looks for the phone's own file first.
    playUrl: feedVideo?.playUrl || videoPlayUrl,
    momentId,
  };
}
