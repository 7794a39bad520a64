import { flag, integer, items, map, number, record, text } from '../../toolkit/record';

/** One notice of the message centre. */
export class MessageCenterBaseItem extends record({
  posType: integer('pos_type'), // where it belongs
  posId: text('pos_id'), // the family's id; a notice without one is for every family
  noticeType: integer('notice_type'),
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
