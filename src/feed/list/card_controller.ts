import { ChangeNotifier } from '../../platform/change_notifier';

/** Why cards appear or disappear. */
export type AppearChangeType =
  'Scrolling' | 'RouteChange' | 'TabChange' | 'AppLifecycleState' | 'Dispose';

/** Tells the cards of a list to appear or disappear. A host adds codes of its own. */
export class CardController extends ChangeNotifier {
  appear(type: AppearChangeType) {
    this.notify({ code: 0, data: { type } });
  }

  disappear(type: AppearChangeType) {
    this.notify({ code: 1, data: { type } });
  }
}
