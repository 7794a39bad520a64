/*
 * Carries a list's state and its scrolling element down to the cards through React context;
 * reading it with no provider above throws.
 */
import { createContext, use } from 'react';
import type { FeedListState } from './feed_list_state';

interface FeedListContent {
  readonly list: FeedListState;
  readonly scroller: HTMLElement | null;
}

export const FeedListContext = createContext<FeedListContent | undefined>(undefined);

/** The list that a card lies in. */
export function useFeedList() {
  const content = use(FeedListContext);
  if (!content) throw new Error('A card lies in a list');
  return content;
}
