import { MomentControllerManager } from '../../moments/cards/moment_controller_manager';
import { MediaUrlHelper } from '../../moments/media/media_url_helper';
import { preferences } from '../../platform/preferences';
import { appRouter } from '../../shell/router/router';
import { item, number, record, text } from '../../toolkit/record';
import { VogNetworkImage } from '../../ui/images/vog_network_image';
import { MomentHistory } from '../history/moment_history';
import { getHistoryKeys } from './history_keys';
import { MessageBanner } from './message_banner';
import { MessageCenterBaseItem } from './message_center_base_item';
import { MessageCenterWidget } from './message_center_widget';

class Picture extends record({ url: text('url') }) {}

class Body extends record({
  text: text('text'),
  goTitle: text('go_title'),
  image: item('image', () => Picture),
  familyId: text('family_id'),
  lastHisTime: number('last_his_time'),
}) {}

/** Tells of moments that others have published long after their date. */
export class PublishMomentWidget extends MessageCenterWidget {
  readonly #body = Body.fromJson(this.baseItem.body ?? {});

  /** The banner for a notice of the family's timeline. It takes the place of an older one. */
  static noticeChange(notice: unknown, familyId: string) {
    const baseItem = MessageCenterBaseItem.fromJson(notice);
    baseItem.body = { ...baseItem.body, family_id: familyId };
    baseItem.clearOther = true;
    return new PublishMomentWidget(baseItem);
  }

  /** To be called with each such notice, also with one that has nothing to show. */
  static addcustomParameters({ familyId, momentRes }: { familyId: string; momentRes: unknown }) {
    const { body = {} } = MessageCenterBaseItem.fromJson(momentRes);
    const { lastHisTime } = Body.fromJson(body);
    const keys = getHistoryKeys(familyId);
    const newest = preferences.getString(keys.newest);
    if (newest !== undefined && preferences.getString(keys.acknowledged) === undefined) {
      preferences.set(keys.acknowledged, newest);
    }
    if (lastHisTime !== undefined) preferences.set(keys.newest, String(lastHisTime));
  }

  readonly #gotoPage = () => {
    this.quit(true);
    void this.#setMoment();
    const { familyId = '' } = this.#body;
    appRouter.pushWithParams('/flarn/momentGalleryPage', { family_id: familyId });
  };

  readonly #closeMessage = () => {
    this.quit(false);
    void this.#setMoment();
  };

  /** From now on the user knows of these moments, and the history begins with them. */
  async #setMoment() {
    const { familyId = '' } = this.#body;
    const keys = getHistoryKeys(familyId);
    const sRank = preferences.getString(keys.acknowledged);
    const newest = preferences.getString(keys.newest);
    preferences.set(keys.isSettled, '1');
    if (newest === undefined) preferences.remove(keys.acknowledged);
    else preferences.set(keys.acknowledged, newest);
    // The page that opens now doesn't wait for the card.
    MomentHistory.sRank = sRank;
    const topItem = await MomentControllerManager.getTopItem(familyId);
    if (topItem) MomentHistory.setTopItem(topItem, { sRank });
  }

  build() {
    const { text, goTitle = '快速查看', image } = this.#body;
    const url = MediaUrlHelper.smallResize(image?.url);
    return (
      <MessageBanner
        height={64}
        picture={url && <VogNetworkImage url={url} width={40} height={40} radius={4} />}
        text={text}
        actionText={goTitle}
        onAction={this.#gotoPage}
        onClose={this.#closeMessage}
      />
    );
  }
}
