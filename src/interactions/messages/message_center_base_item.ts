import { flag, integer, items, map, number, record, text } from '../../toolkit/record';

export const NoticePlace = {
  /** A banner above the family's timeline. */
  timeline: 1001,
  /** Pushed to whoever has invited somebody. */
  invitation: 1002,
} as const;

export const NoticeType = {
  /** Others have published moments of earlier days. */
  earlierMoments: 1002,
  /** The user is alone in the family. */
  inviteRelatives: 1003,
  /** Somebody has joined by an invitation of the user. */
  acceptance: 1005,
  /** The user's own backup is published. */
  uploadSuccess: 2001,
} as const;

/** One notice of the message centre. */
export class MessageCenterBaseItem extends record({
  posType: integer('pos_type'), // a `NoticePlace`
  posId: text('pos_id'), // the family's id; a notice without one is for every family
  noticeType: integer('notice_type'), // a `NoticeType`
  priority: number('priority'), // of its kind
  autoDestroy: number('auto_destroy'),
  body: map('body'),
  subPriority: number('subPriority'), // within its kind
  clearOther: flag('clearOther'),
}) {}

/** The notices of one pushed message. */
export class MessageCenterHxmItem extends record({
  notices: items('notices', () => MessageCenterBaseItem),
}) {}
