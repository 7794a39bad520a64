import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { ChangeNotifier } from '../../platform/change_notifier';

declare module '../../shell/events/app_events' {
  interface AppEvents {
    SDM_EVENT_START_DETECT: MediaItem;
    SDM_EVENT_END_DETECT: MediaItem;
  }
}

interface Event<Code extends number, Data = Record<string, never>> {
  readonly code: Code;
  readonly data: Data;
}

type ScanDetectEvent =
  | Event<4, { familyId: string }>
  | Event<5, { persistMode: boolean; isEmpty: boolean }>
  | Event<6, { progress: number; lastItem: MediaItem }>
  | Event<7, { momentItem: MomentItem }>
  | Event<8 | 9>;

/** Tells the pages how the scan gets on. */
class ScanDetectNotifier extends ChangeNotifier<ScanDetectEvent> {
  #familyId: string | undefined;

  /** For which family the scan is that runs or ran last. */
  get familyId() {
    return this.#familyId;
  }

  onScanDetectStart(familyId: string) {
    this.#familyId = familyId;
    this.notify({ code: 4, data: { familyId } });
  }

  /** `persistMode`: what was found waits for the user. `isEmpty`: nothing was found. */
  onScanDetectFinish(persistMode: boolean, isEmpty: boolean) {
    this.notify({ code: 5, data: { persistMode, isEmpty } });
  }

  /** The progress is in percent. */
  onItemDetectFinish(lastItem: MediaItem, progress: number) {
    this.notify({ code: 6, data: { lastItem, progress } });
  }

  /** No more medias come to this moment. */
  onMomentItemReady(momentItem: MomentItem) {
    this.notify({ code: 7, data: { momentItem } });
  }

  /** The page with the scan's progress opens. */
  onPushScanDetectPage() {
    this.notify({ code: 8, data: {} });
  }

  onPopScanDetectPage() {
    this.notify({ code: 9, data: {} });
  }
}

export const scanDetectNotifier = new ScanDetectNotifier();
