import { integer, record, text } from '../../toolkit/record';

/** Tells that there is something new, and where. */
export class MomentNotice extends record({
  posType: integer('pos_type'), // 1003: a family's timeline
  posId: text('pos_id'),
  noticeType: integer('notice_type'), // 1004: another member has added a moment
}) {}
