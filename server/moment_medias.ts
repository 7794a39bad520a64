import { MediaType } from '../src/platform/host_api/gallery_channel';
import type { StoredFile } from './files';

/** A file that a moment shows. Files never change, so the moment keeps what is known of them. */
export type MomentFile = Pick<
  StoredFile,
  'fid' | 'type' | 'size' | 'width' | 'height' | 'duration'
>;

/** A photo or video of a moment. Without its files it is still to come from somebody's phone. */
export interface Media {
  /** Never given to another one of the same moment. */
  readonly index: number;
  readonly isVideo: boolean;
  /** The phone's own name for it, which begins with the phone's id. */
  readonly clientId: string;
  /** An edit has brought it, so it doesn't go with the publication. */
  readonly isAdded?: true;
  readonly file?: MomentFile;
  /** The picture of a video. */
  readonly cover?: MomentFile;
}

/** A media as phones send it. */
export interface SentMedia {
  readonly index?: number;
  readonly srcFileType?: number;
  readonly clientId?: string;
  readonly fid?: string;
  readonly posterFid?: string;
  /** The phone has lost it before its upload. */
  readonly gone?: boolean;
}

export interface MediaList {
  readonly medias: readonly Media[];
  readonly nextIndex: number;
}

export function isWhole({ isVideo, file, cover }: Media) {
  return Boolean(file && (cover || !isVideo));
}

/**
 * Brings the list into the order in which it was sent. What has a client id is new, unless the list
 * has it already. The others go by their indexes: one that isn't there was removed by somebody else.
 */
export function arrange(
  { medias, nextIndex }: MediaList,
  sent: readonly SentMedia[],
  mark: Pick<Media, 'isAdded'> = {},
): MediaList {
  const byIndex = new Map<number | undefined, Media>(medias.map((media) => [media.index, media]));
  const byClientId = new Map(medias.map((media) => [media.clientId, media]));
  const arranged: Media[] = [];
  for (const { index, srcFileType, clientId } of sent) {
    const known = clientId ? byClientId.get(clientId) : byIndex.get(index);
    if (known) {
      arranged.push(known);
      byIndex.delete(known.index);
      byClientId.delete(known.clientId);
    } else if (clientId) {
      const isVideo = srcFileType === MediaType.video;
      arranged.push({ index: nextIndex++, isVideo, clientId, ...mark });
    }
  }
  return { medias: arranged, nextIndex };
}

/** Gives medias the files that have come for them. Those that they have stay. */
export function fillIn(
  medias: readonly Media[],
  sent: readonly SentMedia[],
  findFile: (fid: string) => MomentFile | undefined,
): readonly Media[] {
  const byIndex = new Map(sent.map((media) => [media.index, media]));
  return medias.flatMap((media) => {
    const { fid, posterFid, gone } = byIndex.get(media.index) ?? {};
    if (gone && !media.file) return [];
    const file = media.file ?? (fid ? findFile(fid) : undefined);
    const cover = media.cover ?? (media.isVideo && posterFid ? findFile(posterFid) : undefined);
    return { ...media, file, cover };
  });
}
