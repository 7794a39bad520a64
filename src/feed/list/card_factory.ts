import type { ReactElement } from 'react';
import { addListener } from '../../platform/listeners';
import type { BaseItem } from '../base_item';
import type { CardController } from './card_controller';

/** Gives the card of an item, a `BaseCard`, or nothing for an item that isn't its own. */
type CardBuilder = (
  item: BaseItem,
  styleType: number | undefined,
  index: number,
  previous: BaseItem | undefined,
  next: BaseItem | undefined,
  cardController: CardController,
) => ReactElement | undefined;

const builders: CardBuilder[] = [];

/** Makes the cards of all lists. What they look like, the builders of the hosts know. */
export const CardFactory = {
  /** Gives the function that takes the builder away. */
  registCardBuiler2: (builder: CardBuilder) => addListener(builders, builder),

  /** The first card that a builder gives, the oldest builder first. */
  createBaseCard(...card: Parameters<CardBuilder>) {
    for (const build of builders) {
      const view = build(...card);
      if (view) return view;
    }
    return undefined;
  },
};
