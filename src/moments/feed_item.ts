import { BaseItem, Image, Interactive, type MediaInfo, Video } from '../feed/base_item';
import { compareRanks } from '../feed/compare_ranks';
import { integer, item, items, record, text } from '../toolkit/record';

/** The picture of one media; of a video its cover. */
export class FeedImage extends record(
  {
    srcFileType: integer('src_file_type'), // 1 photo, 3 video
    fid: text('fid'), // the file's id on the server
  },
  Image,
) {}

export class FeedVideo extends record(
  {
    fid: text('fid'),
    playUrl: text('play_url'),
    poster: item('poster', () => FeedImage),
    firstFrame: item('first_frame', () => FeedImage),
  },
  Video,
) {}

/** A moment as the server gives it, for the family's timeline. */
export class FeedItem extends record(
  {
    status: integer('status'), // 0 deleted, 1 complete, 2 some media are yet to come
    familyId: text('family_id'),
    dataSource: text('data_source'), // the ways that it has come by
    lastInteractionTime: integer('last_interaction_time'),
    thumbnails: items('thumbnails', () => FeedImage), // one for each media
    videos: items('videos', () => FeedVideo), // each with the index of its cover
  },
  BaseItem,
) {
  /** The order of the timeline. */
  static itemCompareTo(this: void, a: BaseItem | undefined, b: BaseItem | undefined) {
    return compareRanks(a?.rank, b?.rank);
  }

  /** Sets who likes the moment. */
  insertLikeList(users: (MediaInfo | null)[]) {
    const like = this.interactives?.find((entry) => entry?.type === 'like');
    if (like) like.users = users;
    else
      this.interactives = [...(this.interactives ?? []), Interactive.of({ type: 'like', users })];
  }
}
