/*
 * Registers a card builder as soon as the module is imported, so it has to be loaded before a
 * timeline draws its cards. The controller carries the familyId and uid from the list to each
 * card.
 */
import { CardFactory } from '../../feed/list/card_factory';
import { FeedItem } from '../../moments/feed_item';
import { MomentCard } from '../card/moment_card';
import { MomentCardController } from '../card/moment_card_controller';

/** By it the one builder of all timelines knows for whom a card is. */
export class TimelineCardController extends MomentCardController {
  constructor(
    familyId: string,
    readonly uid: string,
  ) {
    super(familyId);
  }
}

CardFactory.registCardBuiler2((item, _styleType, index, _previous, _next, controller) => {
  // The builder is shared, so it answers undefined for other controllers and items.
  if (!(controller instanceof TimelineCardController && item instanceof FeedItem)) return undefined;
  return (
    <MomentCard item={item} index={index} userId={controller.uid} cardController={controller} />
  );
});
