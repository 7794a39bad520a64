/*
 * Turns a finished backup into a banner with a notice made on the phone. The ids of the published
 * moments serve twice: the action hands them to the gallery, and `isOver` checks them against the
 * deleted ones.
 */
import { deletedIds } from '../../feed/deleted_ids';
import type { MediaItem } from '../../moments/media/media_item';
import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { appRouter } from '../../shell/router/router';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { MessageBanner } from './message_banner';
import { MessageCenterBaseItem, NoticePlace, NoticeType } from './message_center_base_item';
import { MessageCenterWidget } from './message_center_widget';

type Body = {
  readonly text: string;
  readonly type: 0;
  readonly media?: MediaItem;
  readonly moment_list: readonly string[];
  readonly family_id: string;
};

/** Tells that the user's own backup is published. */
export class MessageUploadSuccessWidget extends MessageCenterWidget {
  /**
   * The priority of 1100 puts this kind, when new to the family, before all others if one of them
   * has less. Equal sub-priorities let a newer banner go before an older one.
   */
  constructor(private readonly body: Body) {
    super(
      MessageCenterBaseItem.of({
        posType: NoticePlace.timeline,
        posId: body.family_id,
        noticeType: NoticeType.uploadSuccess,
        priority: 1100,
        subPriority: 100,
        clearOther: false,
        body,
      }),
    );
  }

  /**
   * One moment left is enough to keep the banner. An empty list counts as over at once.
   */
  override get isOver() {
    return this.body.moment_list.every((id) => deletedIds.has(id));
  }

  /**
   * An arrow function, because it is handed over without its object.
   */
  readonly #gotoPage = () => {
    const { moment_list: ids, family_id } = this.body;
    appRouter.pushWithParams('/flarn/momentGalleryPage', {
      moment_list: ids.join(','),
      family_id,
    });
    this.quit(true);
  };

  build() {
    const { text, media } = this.body;
    const cover = media && new TextureMediaProvider(media, undefined, { localSize: 200 });
    return (
      <MessageBanner
        height={64}
        picture={cover && <TextureImage provider={cover} width={40} height={40} fit="cover" />}
        text={text}
        actionText="快速查看"
        onAction={this.#gotoPage}
        onClose={() => this.quit(false)}
      />
    );
  }
}
