import { ChangeNotifier } from '../../platform/change_notifier';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import type { MomentQueueItem } from './moment_queue_item';

type MomentQueueEvent =
  | { readonly code: 1; readonly data: { momentItem: MomentItem; success: boolean } }
  | { readonly code: 2; readonly data: { familyId: string; active_state: number } }
  | { readonly code: 3; readonly data: { momentItem: MomentItem } }
  | {
      readonly code: 4;
      readonly data: { momentItem: MomentItem; mediaItem: MediaItem; success: boolean };
    };

/** Tells how the families' backup runs get on. */
export class MomentQueueNotifier extends ChangeNotifier<MomentQueueEvent> {
  /** A moment has all its results. */
  onMomentUploadState(momentItem: MomentItem, success: boolean) {
    this.notify({ code: 1, data: { momentItem, success } });
  }

  /** A run has ended, or goes on after a failure. */
  onMomentQueueState({ familyId, active }: MomentQueueItem) {
    this.notify({ code: 2, data: { familyId, active_state: active } });
  }

  /** A moment's upload has moved on without a result. */
  onMomentUploadStart(momentItem: MomentItem) {
    this.notify({ code: 3, data: { momentItem } });
  }

  onMomentMediaUploadResult(momentItem: MomentItem, mediaItem: MediaItem, success: boolean) {
    this.notify({ code: 4, data: { momentItem, mediaItem, success } });
  }
}
