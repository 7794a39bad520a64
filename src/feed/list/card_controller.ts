import { ChangeNotifier } from '../../platform/change_notifier';

/** Why cards appear or disappear. */
export type AppearChangeType =
  'Scrolling' | 'RouteChange' | 'TabChange' | 'AppLifecycleState' | 'Dispose';

/** What cards are told. A host adds codes of its own. */
export const CardEvent = { appear: 0, disappear: 1 } as const;

/** Tells the cards of a list to appear or disappear. */
export class CardController extends ChangeNotifier {
  appear(type: AppearChangeType) {
    this.notify({ code: CardEvent.appear, data: { type } });
  }

  disappear(type: AppearChangeType) {
    this.notify({ code: CardEvent.disappear, data: { type } });
  }
}
