import { type BaseItem, MediaInfo } from '../feed/base_item';
import { CardComment } from '../feed/cards/card_comment';
import { CardFootStyle3 } from '../feed/cards/card_foot_style3';
import { CardLike } from '../feed/cards/card_like';
import { CardTitle } from '../feed/cards/card_title';
import { GridImage } from '../feed/cards/grid_image';
import { FeedCachedNetworkImage } from '../feed/images/feed_cached_network_image';
import { BaseCard } from '../feed/list/base_card';
import type { FeedController } from '../feed/list/feed_controller';
import { RetryStatus } from '../moments/cards/retry_status';
import { FeedItem } from '../moments/feed_item';
import { BottomSheetModal } from '../ui/dialog/bottom_sheet_modal';
import styles from './timeline_page.module.css';

interface TimelineCardProps {
  item: BaseItem;
  uid: string;
  controller: FeedController;
}

/** A moment with all its parts. Likes stay on this phone. */
export function TimelineCard({ item, uid, controller }: TimelineCardProps) {
  return (
    <BaseCard
      item={item}
      shoulRebuild={(old, item) => JSON.stringify(old) !== JSON.stringify(item)}
      buildContent={() => <Moment item={item} uid={uid} controller={controller} />}
    />
  );
}

const plainIcon = { package: 'feed_cards', selected: false };

function Moment({ item, uid, controller }: TimelineCardProps) {
  const { id = '', content, sourceInfo, interactives = [], comments = [] } = item;
  const likers = (interactives.find((entry) => entry?.type === 'like')?.users ?? []).filter(
    (user) => user !== null,
  );
  const isLiked = likers.some((user) => user.id === uid);
  const like = () => {
    const others = likers.filter((user) => user.id !== uid);
    const users = isLiked ? others : [...others, MediaInfo.of({ id: uid, name: '我' })];
    controller.updateLikeList(id, users, { needSave: true });
  };
  return (
    <article className={styles.card}>
      <CardTitle
        url={sourceInfo?.image}
        userName={sourceInfo?.name}
        defaultAssetsAvatar="assets/avatar/mother.png"
        defaultAssetsPackage="vog_invitation"
        showUserTag={false}
        showFollowButton={false}
        retryStatus={
          item instanceof FeedItem && <RetryStatus familyId={item.familyId ?? ''} momentId={id} />
        }
        onMenuClick={() =>
          BottomSheetModal.showMenu([
            { title: '删除', callback: () => controller.deleteCard(id, { needSave: true }) },
          ])
        }
      />
      {content && <p className={styles.text}>{content}</p>}
      {item instanceof FeedItem && <Pictures item={item} />}
      <CardFootStyle3
        infos={[
          {
            ...plainIcon,
            iconPath: 'assets/icon_like_new.svg',
            selectedIconPath: 'assets/icon_thumbup_enable.svg',
            selected: isLiked,
            rightText: '赞',
            callback: like,
          },
          { ...plainIcon, iconPath: 'assets/icon_chat_new.svg', rightText: '评论' },
          { ...plainIcon, iconPath: 'assets/icon_share_new.svg', rightText: '分享' },
        ]}
      />
      {likers.length > 0 && <CardLike likers={likers} />}
      <CardComment comments={comments.filter((comment) => comment !== null)} />
    </article>
  );
}

function Pictures({ item: { thumbnails = [] } }: { item: FeedItem }) {
  const count = thumbnails.length;
  const columns = count === 2 || count === 4 ? 2 : 3;
  const edge = count === 1 ? 227 : (innerWidth - 27 - 5 * columns) / columns;
  return (
    <GridImage
      itemCount={count}
      itemWidth={`${edge}px`}
      mainAxisSpacing={5}
      crossAxisSpacing={5}
      columnCount={3}
      maxRowCount={3}
      expand={false}
      itemBuilder={(index) => (
        <div className={styles.picture}>
          <FeedCachedNetworkImage
            url={thumbnails[index]?.cloudImageUrl}
            width={edge}
            height={edge}
            placeholder={<div className={styles.ground} />}
          />
        </div>
      )}
    />
  );
}
