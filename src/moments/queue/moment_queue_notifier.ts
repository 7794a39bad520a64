import { type ChangeEvent, ChangeNotifier } from '../../platform/change_notifier';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import type { MomentQueueItem } from './moment_queue_item';
import type { MomentQueueActiveState } from './queue_state';

/** What the notifier tells, each called after the method that does so. */
export const MomentQueueEvent = {
  ON_MOMENT_UPLOAD_STATE: 1,
  ON_MOMENT_QUEUE_STATE: 2,
  ON_MOMENT_UPLOAD_START: 3,
  ON_MOMENT_MEDIA_UPLOAD_RESULT: 4,
} as const;

type Event<Name extends keyof typeof MomentQueueEvent, Data> = ChangeEvent<
  Data,
  (typeof MomentQueueEvent)[Name]
>;

type MomentQueueChange =
  | Event<'ON_MOMENT_UPLOAD_STATE', { momentItem: MomentItem; success: boolean }>
  | Event<'ON_MOMENT_QUEUE_STATE', { familyId: string; active_state: MomentQueueActiveState }>
  | Event<'ON_MOMENT_UPLOAD_START', { momentItem: MomentItem }>
  | Event<
      'ON_MOMENT_MEDIA_UPLOAD_RESULT',
      { momentItem: MomentItem; mediaItem: MediaItem; success: boolean }
    >;

/** Tells how the families' backup runs get on. */
export class MomentQueueNotifier extends ChangeNotifier<MomentQueueChange> {
  /** A moment has all its results. */
  onMomentUploadState(momentItem: MomentItem, success: boolean) {
    this.notify({ code: MomentQueueEvent.ON_MOMENT_UPLOAD_STATE, data: { momentItem, success } });
  }

  /** A run has ended, or goes on after a failure. */
  onMomentQueueState({ familyId, active }: MomentQueueItem) {
    this.notify({
      code: MomentQueueEvent.ON_MOMENT_QUEUE_STATE,
      data: { familyId, active_state: active },
    });
  }

  /** A moment's upload has moved on without a result. */
  onMomentUploadStart(momentItem: MomentItem) {
    this.notify({ code: MomentQueueEvent.ON_MOMENT_UPLOAD_START, data: { momentItem } });
  }

  onMomentMediaUploadResult(momentItem: MomentItem, mediaItem: MediaItem, success: boolean) {
    this.notify({
      code: MomentQueueEvent.ON_MOMENT_MEDIA_UPLOAD_RESULT,
      data: { momentItem, mediaItem, success },
    });
  }
}
