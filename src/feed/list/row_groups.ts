/*
 * Splits the rows being drawn into sections with headers. findGroups picks the items to show and a
 * builder that names each one's group; groupRows then calls that builder for each row, with
 * indexes into those same items.
 */
import type { ReactNode } from 'react';
import type { BaseItem } from '../base_item';
import type { AnyListConfig, StickyHeader2SliverListConfig } from './list_config';

type GroupBuilder = StickyHeader2SliverListConfig['stickyHeader2Builder'];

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
      // Asked without a previous item, the builder gives the header even in the middle of a group.
      const header = stickHeader || build(index, item, undefined, next).stickHeader;
      group = { key: groupKey, header, rows: [] };
      groups.push(group);
    }
    // isFirst stays false for a row that merely leads the drawn part, so no room for a header is
    // added above it.
    group.rows.push({ row, isFirst });
  }
  return groups;
}

/** Which items a list shows, and what tells their groups. */
export function findGroups(config: AnyListConfig, items: readonly BaseItem[]) {
  if ('stickyHeader2Builder' in config) return { items, buildGroup: config.stickyHeader2Builder };
  if (!('stickyHeaderBuilder' in config)) return { items };
  const headers = items.map((item, index) =>
    config.stickyHeaderBuilder(index, item, items[index - 1], items[index + 1]),
  );
  const first = headers.findIndex(Boolean);
  const shown = first < 0 ? [] : items.slice(first);
  // Indexes count from the first shown item, headers from the first of all. With headers at 1 and
  // 3, first is 1, and index 1 means place 2: its group starts at 1, so it gets a header only
  // without a previous item.
  const buildGroup: GroupBuilder = (index, _item, previous) => {
    const start = headers.findLastIndex((header, at) => header && at <= first + index);
    const isFirst = !previous || start === first + index;
    return { groupKey: String(start), stickHeader: isFirst && headers[start] };
  };
  return { items: shown, buildGroup };
}
