import { MomentManager } from '../../moments/engine/moment_manager';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import type { MomentQueueItem } from '../../moments/queue/moment_queue_item';
import { MomentQueueActiveState } from '../../moments/queue/queue_state';
import { ChangeNotifier } from '../../platform/change_notifier';
import { messageCenter } from './message_center';
import { MessageUploadSuccessWidget } from './message_upload_success_widget';

/** The last photo or video of the run, as far as the phone still has the moment. */
function findLastMedia({ familyId, momentList }: MomentQueueItem) {
  return MomentManager.findMomentItem(familyId, momentList.at(-1) ?? '')?.medias.at(-1);
}

interface MessageUpload {
  readonly code: 0;
  readonly data: { readonly item: MomentQueueItem };
}

class MessageUploadNotifier extends ChangeNotifier<MessageUpload> {
  /** A run has published moments. */
  onMessageUploadSuccess(item: MomentQueueItem) {
    this.notify({ code: 0, data: { item } });
  }
}

/** Between the backup and the timelines, which know what of it the user sees without being told. */
export const MessageCenterUploadListener = {
  messageUploadNotifier: new MessageUploadNotifier(),

  /** Puts a banner up. The count is that of the moments which aren't at the top of the timeline. */
  showSuccessItem(run: MomentQueueItem, count: number) {
    const widget = new MessageUploadSuccessWidget({
      text: `成功发布，其中有${count}条以前的记录`,
      type: 0,
      media: findLastMedia(run),
      moment_list: [...run.momentList],
      family_id: run.familyId,
    });
    messageCenter.addMessage(widget);
  },
};

MomentManager.runEnds.subscribe((item) => {
  if (item.active !== MomentQueueActiveState.finished || item.momentList.length === 0) return;
  MessageCenterUploadListener.messageUploadNotifier.onMessageUploadSuccess(item);
});

momentNotifier.subscribe(({ code }) => {
  // A banner may have been about that moment.
  if (code === MomentEvent.ON_MOMENT_DELETE) messageCenter.messageNotifier.onMessageUpdate();
});
