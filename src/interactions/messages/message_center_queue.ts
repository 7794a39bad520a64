import type { MessageCenterWidget } from './message_center_widget';

/** A family's banners of one kind. Without any it keeps its place for later ones. */
interface NoticeList {
  readonly noticeType: number | undefined;
  /** That of its first notice. */
  readonly priority: number;
  readonly widgets: MessageCenterWidget[];
}

/** The banners that wait, one of which a timeline shows at a time. */
export class MessageCenterQueue {
  /** For every family, in the order in which they have come. */
  readonly #global: MessageCenterWidget[] = [];
  readonly #families = new Map<string, NoticeList[]>();

  add(widget: MessageCenterWidget) {
    const { posId, clearOther, subPriority } = widget.baseItem;
    if (!posId) {
      this.#global.push(widget);
      return;
    }
    const { widgets } = this.#getNoticeList(posId, widget);
    if (clearOther) widgets.length = 0;
    // Notices without a rank stay in the order in which they have come.
    const ranks = ({ baseItem }: MessageCenterWidget) =>
      subPriority !== undefined &&
      subPriority >= (baseItem.subPriority ?? Number.POSITIVE_INFINITY);
    place(widgets, widget, ranks);
  }

  /** The banner that the family's timeline shows. */
  getFirst(familyId: string): MessageCenterWidget | undefined {
    return this.#global[0] ?? this.#findFirstList(familyId)?.widgets[0];
  }

  /** Without a family, it is the first of those for every family. */
  removeFirst(familyId: string | undefined) {
    if (familyId) this.#findFirstList(familyId)?.widgets.shift();
    else this.#global.shift();
  }

  clear() {
    this.#global.length = 0;
    this.#families.clear();
  }

  #findFirstList(familyId: string) {
    const lists = this.#families.get(familyId) ?? [];
    for (const { widgets } of lists) while (widgets[0]?.isOver) widgets.shift();
    return lists.find(({ widgets }) => widgets.length > 0);
  }

  #getNoticeList(familyId: string, { baseItem }: MessageCenterWidget) {
    const { noticeType, priority = 0 } = baseItem;
    const lists = this.#families.get(familyId) ?? [];
    this.#families.set(familyId, lists);
    const known = lists.find((list) => list.noticeType === noticeType);
    if (known) return known;
    const list: NoticeList = { noticeType, priority, widgets: [] };
    place(lists, list, (other) => priority > other.priority);
    return list;
  }
}

/** Whatever outranks anything that is there comes before all of it. */
function place<Entry>(list: Entry[], entry: Entry, outranks: (other: Entry) => boolean) {
  if (list.some(outranks)) list.unshift(entry);
  else list.push(entry);
}
