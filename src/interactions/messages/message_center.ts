import { invitationService } from '../../family/invitation/invitation_service';
import { ChangeNotifier } from '../../platform/change_notifier';
import type { HxmMessage } from '../../shell/plugins/hxm_message';
import { juxHxmPlugin } from '../../shell/plugins/jux_hxm_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import {
  type MessageCenterBaseItem,
  MessageCenterHxmItem,
  NoticePlace,
  NoticeType,
} from './message_center_base_item';
import { MessageCenterQueue } from './message_center_queue';
import type { MessageCenterWidget } from './message_center_widget';

const channelId = 'vog_notice';

class MessageCenterNotifier extends ChangeNotifier<{ readonly code: 0 }> {
  /** A timeline may have another banner to show. */
  onMessageUpdate() {
    this.notify({ code: 0 });
  }
}

/** The banners above the families' timelines, and the notices that the server pushes to the user. */
class MessageCenter {
  readonly messageNotifier = new MessageCenterNotifier();
  readonly #queue = new MessageCenterQueue();

  constructor() {
    zqAccountPlugin.changes.subscribe(() => {
      this.#queue.clear();
      this.messageNotifier.onMessageUpdate();
    });
  }

  addMessage(widget: MessageCenterWidget) {
    this.addMessageList([widget]);
  }

  addMessageList(widgets: readonly MessageCenterWidget[]) {
    for (const widget of widgets) this.#queue.add(widget);
    this.messageNotifier.onMessageUpdate();
  }

  /** The family's banner, the same object as long as it is there. */
  currentMessageWidget(familyId: string) {
    return this.#queue.getFirst(familyId);
  }

  /** Removes the banner that is shown, which has this notice. The notifier doesn't tell of it. */
  popMessage({ posId }: MessageCenterBaseItem) {
    this.#queue.removeFirst(posId);
  }

  /** To be called whenever somebody has logged in. */
  async online(uid: string) {
    await juxHxmPlugin.receive(channelId, uid, this.onReceiveHxmMessage);
  }

  readonly onReceiveHxmMessage = ({ data = '{}' }: HxmMessage) => {
    console.info(`vog_notice hxmreceive hxm${data}`);
    for (const notice of MessageCenterHxmItem.fromJson(JSON.parse(data)).notices ?? []) {
      const { posType, noticeType } = notice ?? {};
      const isAcceptance =
        posType === NoticePlace.invitation && noticeType === NoticeType.acceptance;
      if (notice && isAcceptance) invitationService.acceptInviteNotice(notice);
    }
  };
}

export const messageCenter = new MessageCenter();
