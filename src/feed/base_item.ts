import { integer, item, items, map, type RecordOf, record, text, texts } from '../toolkit/record';

export class Image extends record({
  index: integer('index'),
  url: text('url'),
  width: integer('width'),
  height: integer('height'),
  size: integer('size'),
  format: text('format'),
  phash: text('phash'),
}) {}

export class Video extends record({
  index: integer('index'),
  keloId: text('kelo_id'), // its id with the video service
  width: integer('width'),
  height: integer('height'),
  size: integer('size'),
  url: text('url'),
  poster: item('poster', () => Image),
  firstFrame: item('first_frame', () => Image),
  format: text('format'),
  length: integer('length'),
}) {}

class Voice extends record({
  id: text('id'),
  url: text('url'),
  format: text('format'),
  length: integer('length'),
}) {}

/** Somebody who publishes, likes or comments. */
export class MediaInfo extends record({
  id: text('id'),
  name: text('name'),
  image: text('image'), // the address of the avatar
  desc: text('desc'),
  relation: text('relation'),
}) {}

/** All that users have done of one kind, as "like". */
export class Interactive extends record({
  type: text('type'),
  count: integer('count'),
  users: items('users', () => MediaInfo),
}) {}

class Dislike extends record({
  type: integer('type'),
  code: integer('code'),
  msg: text('msg'),
  withReview: text('with_review'),
}) {}

export class Comment extends record({
  commentRefId: text('comment_ref_id'),
  commentId: text('comment_id'),
  userName: text('user_name'),
  userImage: text('user_image'),
  userId: text('user_id'),
  voice: item('voice', () => Voice),
  message: text('message'),
  commentStyleType: text('comment_style_type'),
  createTime: integer('create_time'),
  replies: items('replies', (): RecordOf<Comment> => Comment),
}) {}

/** What a feed shows as one card. Times are epoch milliseconds. */
export class BaseItem extends record({
  id: text('id'),
  title: text('title'),
  itemType: integer('item_type'),
  styleType: integer('style_type'),
  publishTime: integer('publish_time'),
  rank: text('rank'), // a whole number of up to 64 bits
  recoId: text('recoId'), // which page it has come with
  recoTime: integer('recoTime'),
  category: texts('category'),
  content: text('content'),
  contentLength: integer('content_length'),
  thumbnails: items('thumbnails', () => Image),
  videos: items('videos', () => Video),
  styleProps: map('style_props'),
  algorithmInfo: text('algorithm_info'),
  dislikeInfo: items('dislike_info', () => Dislike),
  interactives: items('interactives', () => Interactive),
  sourceInfo: item('source_info', () => MediaInfo), // who has published it
  comments: items('comments', () => Comment),
}) {
  /** Sets who likes the item. */
  insertLikeList(users: (MediaInfo | null)[]) {
    const like = this.interactives?.find((entry) => entry?.type === 'like');
    if (like) like.users = users;
    else
      this.interactives = [...(this.interactives ?? []), Interactive.of({ type: 'like', users })];
  }

  /** A copy of the same kind that shares nothing. */
  clone(): this {
    const type = this.constructor as typeof BaseItem;
    return type.fromJson(structuredClone(this.toJson())) as this;
  }
}
