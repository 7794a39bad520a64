import { openMomentModel } from '../../moments/engine/moment_stores';
import { FeedImage, FeedItem } from '../../moments/feed_item';
import type { MomentItem } from '../../moments/media/moment_item';

/** The phone's own moments as cards, in the order of their ids. Those that it no longer has are left out. */
export async function findLocalMoments(familyId: string, ids: readonly string[]) {
  const model = await openMomentModel(familyId);
  const moments = ids.flatMap((id) => model.getMomentItem(id) ?? []);
  return moments.map((moment) => createCard(familyId, moment));
}

function createCard(familyId: string, { momentId, momentTime, momentContent, medias }: MomentItem) {
  return FeedItem.of({
    id: momentId,
    familyId,
    styleType: 4,
    publishTime: momentTime,
    rank: '0',
    content: momentContent,
    contentLength: momentContent.length,
    thumbnails: medias.map(({ path, width, height, isVideo, clientId, thumbnailInfo }, index) =>
      FeedImage.of({
        // Another phone's media has only what the server knows.
        url: path ?? thumbnailInfo?.thumbnail,
        width,
        height,
        format: 'jpg',
        index,
        srcFileType: isVideo ? 3 : 1,
        clientId,
      }),
    ),
    videos: [],
  });
}
