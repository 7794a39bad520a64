import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { record, text } from '../../toolkit/record';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { MessageBanner } from './message_banner';
import { MessageCenterBaseItem } from './message_center_base_item';
import { MessageCenterWidget } from './message_center_widget';

class Body extends record({ text: text('text'), goTitle: text('go_title') }) {}

const picture = { asset: 'images/invite_family.png', package: 'message_center' };

/** The tab of the relatives. */
const relativesTab = 1;

/** Reminds the user to invite relatives. */
export class InviteFamilyWidget extends MessageCenterWidget {
  readonly #body = Body.fromJson(this.baseItem.body ?? {});

  /** The banner for a notice of a timeline. */
  static noticeChange(notice: unknown) {
    return new InviteFamilyWidget(MessageCenterBaseItem.fromJson(notice));
  }

  /** The preference that is there once the server has been asked for reminders today. */
  static getCurDayKey() {
    const today = new Date();
    return `invite_message_${today.getFullYear()}${today.getMonth() + 1}${today.getDate()}`;
  }

  /** To be called with each answer that has notices. */
  static addcustomParameters() {
    preferences.set(InviteFamilyWidget.getCurDayKey(), '1');
  }

  readonly #gotoPage = () => {
    this.quit(true);
    eventBus.emit('JUMP_TO_PAGE', relativesTab);
  };

  build() {
    const { text = '邀请亲友', goTitle = '去邀请' } = this.#body;
    return (
      <MessageBanner
        height={48}
        picture={<AssetIcon item={picture} width={32} height={32} />}
        text={text}
        actionText={goTitle}
        onAction={this.#gotoPage}
        onClose={() => this.quit(false)}
      />
    );
  }
}
