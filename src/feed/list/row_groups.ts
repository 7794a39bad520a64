import type { ReactNode } from 'react';
import type { BaseItem } from '../base_item';
import type { StickyHeader2SliverListConfig } from './list_config';

export type GroupBuilder = StickyHeader2SliverListConfig['stickyHeader2Builder'];

interface RowGroup<Row> {
  readonly key: string;
  readonly header?: ReactNode;
  readonly rows: { readonly row: Row; readonly isFirst: boolean }[];
}

/**
 * Puts rows that follow each other into the groups of their items. Each group has its header, also
 * where its first row isn't among them.
 */
export function groupRows<Row extends { readonly index: number }>(
  rows: readonly Row[],
  items: readonly BaseItem[],
  build: GroupBuilder = () => ({ groupKey: '' }),
) {
  const groups: RowGroup<Row>[] = [];
  for (const row of rows) {
    const { index } = row;
    const item = items[index];
    if (!item) continue;
    const next = items[index + 1];
    const { groupKey, stickHeader } = build(index, item, items[index - 1], next);
    const isFirst = Boolean(stickHeader);
    let group = groups.at(-1);
    if (!group || isFirst) {
      const header = stickHeader || build(index, item, undefined, next).stickHeader;
      group = { key: groupKey, header, rows: [] };
      groups.push(group);
    }
    group.rows.push({ row, isFirst });
  }
  return groups;
}
