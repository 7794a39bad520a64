import type { ReactNode } from 'react';
import type { UnreadItem } from '../../album_state/album_state';
import type { FamilyItem } from '../../family/family_item';

/** `Big` is for a parent or grandparent whose only family has a single child. */
export type TabType = 'Normal' | 'Big';

/** One tab of the album: a family's, or the one that invites to create a family. */
export type FeedsTabItem =
  | {
      readonly type: 'family';
      readonly id: string;
      readonly title: string; // the children's names
      readonly familyItem: FamilyItem;
      readonly unreadItem: UnreadItem | undefined;
    }
  | { readonly type: 'add'; readonly id: string; readonly title: string };

/** A tab as the bar shows it. */
export interface ZTabHelper {
  readonly id: string;
  readonly label?: string;
  /** Stands in place of the label. */
  readonly view?: ReactNode;
}
