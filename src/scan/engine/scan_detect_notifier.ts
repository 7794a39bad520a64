import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';

declare module '../../shell/events/app_events' {
  interface AppEvents {
    SDM_EVENT_START_DETECT: MediaItem;
    SDM_EVENT_END_DETECT: MediaItem;
  }
}

/** What the notifier tells, each called after the method that does so. */
export const ScanDetectEvent = {
  ON_SCAN_DETECT_START: 4,
  ON_SCAN_DETECT_FINISH: 5,
  ON_ITEM_DETECT_FINISH: 6,
  ON_MOMENT_ITEM_READY: 7,
  ON_PUSH_SCAN_DETECT_PAGE: 8,
  ON_POP_SCAN_DETECT_PAGE: 9,
} as const;

type Event<Name extends keyof typeof ScanDetectEvent, Data = Record<string, never>> = ChangeEvent<
  Data,
  (typeof ScanDetectEvent)[Name]
>;

type ScanDetectChange =
  | Event<'ON_SCAN_DETECT_START', { familyId: string }>
  | Event<'ON_SCAN_DETECT_FINISH', { persistMode: boolean; isEmpty: boolean }>
  | Event<'ON_ITEM_DETECT_FINISH', { progress: number; lastItem: MediaItem }>
  | Event<'ON_MOMENT_ITEM_READY', { momentItem: MomentItem }>
  | Event<'ON_PUSH_SCAN_DETECT_PAGE' | 'ON_POP_SCAN_DETECT_PAGE'>;

/** Tells the pages how the scan gets on. */
class ScanDetectNotifier extends ChangeNotifier<ScanDetectChange> {
  #familyId: string | undefined;

  /** For which family the scan is that runs or ran last. */
  get familyId() {
    return this.#familyId;
  }

  onScanDetectStart(familyId: string) {
    this.#familyId = familyId;
    this.notify({ code: ScanDetectEvent.ON_SCAN_DETECT_START, data: { familyId } });
  }

  /** `persistMode`: what was found waits for the user. `isEmpty`: nothing was found. */
  onScanDetectFinish(persistMode: boolean, isEmpty: boolean) {
    this.notify({ code: ScanDetectEvent.ON_SCAN_DETECT_FINISH, data: { persistMode, isEmpty } });
  }

  /** The progress is in percent. */
  onItemDetectFinish(lastItem: MediaItem, progress: number) {
    this.notify({ code: ScanDetectEvent.ON_ITEM_DETECT_FINISH, data: { lastItem, progress } });
  }

  /** No more medias come to this moment. */
  onMomentItemReady(momentItem: MomentItem) {
    this.notify({ code: ScanDetectEvent.ON_MOMENT_ITEM_READY, data: { momentItem } });
  }

  /** The page with the scan's progress opens. */
  onPushScanDetectPage() {
    this.notify({ code: ScanDetectEvent.ON_PUSH_SCAN_DETECT_PAGE, data: {} });
  }

  onPopScanDetectPage() {
    this.notify({ code: ScanDetectEvent.ON_POP_SCAN_DETECT_PAGE, data: {} });
  }
}

export const scanDetectNotifier = new ScanDetectNotifier();
