import { invitationService } from '../family/invitation/invitation_service';
import type { HxmMessage } from '../shell/plugins/hxm_message';
import { juxHxmPlugin } from '../shell/plugins/jux_hxm_plugin';
import { MessageCenterHxmItem } from './message_center_base_item';

const channelId = 'vog_notice';

/** A pushed notice that somebody has joined by an invitation of the user. */
const acceptance = { posType: 1002, noticeType: 1005 };

/** Takes the notices that the server pushes to the user. */
class MessageCenter {
  #isReceiving = false;

  /** To be called whenever somebody has logged in: the host connects one user at a time. */
  async online(uid: string) {
    if (!this.#isReceiving) juxHxmPlugin.addReceiver(channelId, this.onReceiveHxmMessage);
    this.#isReceiving = true;
    await juxHxmPlugin.online(channelId, 'vog', uid, false);
  }

  readonly onReceiveHxmMessage = ({ data = '{}' }: HxmMessage) => {
    console.info(`vog_notice hxmreceive hxm${data}`);
    for (const notice of MessageCenterHxmItem.fromJson(JSON.parse(data)).notices ?? []) {
      const { posType, noticeType } = notice ?? {};
      if (notice && posType === acceptance.posType && noticeType === acceptance.noticeType) {
        invitationService.acceptInviteNotice(notice);
      }
    }
  };
}

export const messageCenter = new MessageCenter();
