import type { BaseItem } from './base_item';

/** Takes the time of their page from items. Whoever reads them from their cache then fetches newer ones. */
export function outdateItems(items: readonly BaseItem[]): readonly BaseItem[] {
  if (items[0]?.recoTime === undefined) return items;
  return items.map((item) => {
    const type = item.constructor as typeof BaseItem;
    return type.of({ ...item, recoTime: undefined });
  });
}
