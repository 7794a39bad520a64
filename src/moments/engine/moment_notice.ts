import { integer, record, text } from '../../toolkit/record';

/** What tells the timeline of a family that another member has added a moment. */
export const newMomentNotice = { posType: 1003, noticeType: 1004 } as const;

/** Tells that there is something new, and where. */
export class MomentNotice extends record({
  posType: integer('pos_type'),
  posId: text('pos_id'),
  noticeType: integer('notice_type'),
}) {}
