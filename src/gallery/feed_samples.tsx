/*
 * Shows the parts of a feed card one by one, fed with fixed people, comments and a packaged
 * picture. Long names, a missing name, a missing picture and a long message are among the data, so
 * that the edges of the layout are seen. Taps on menus and comments answer with a toast, while the
 * like button switches a state that only the footer holds.
 */
import { useState } from 'react';
import { Comment, MediaInfo } from '../feed/base_item';
import { CardComment } from '../feed/cards/card_comment';
import { CardDivider } from '../feed/cards/card_divider';
import { CardFootStyle3 } from '../feed/cards/card_foot_style3';
import { CardLike } from '../feed/cards/card_like';
import { CardTitle } from '../feed/cards/card_title';
import { GridImage } from '../feed/cards/grid_image';
import { FeedCachedNetworkImage } from '../feed/images/feed_cached_network_image';
import { assetUrl } from '../ui/asset_url';
import { Toast } from '../ui/toast/toast';
import styles from './feed_samples.module.css';
import { Sample, Samples } from './sample';

const picture = assetUrl('assets/welcome.png', 'user');
const longName = '最爱果果的外婆和外公还有小姨';

/**
 * The place in the list becomes the id, so the ids differ; number 4 has no name, which shows how a
 * nameless liker is treated.
 */
const likers = ['妈妈', '爸爸', longName, '奶奶', undefined, '爷爷', '舅舅', 'Aunt Josephine'].map(
  (name, id) => MediaInfo.of({ id: String(id), name }),
);

/**
 * Used twice: as a comment of its own and as the entry in the replies of the second one.
 */
const mother = Comment.of({ commentId: '1', userName: '妈妈', message: '第一次自己走路！' });
const comments = [
  mother,
  Comment.of({ commentId: '2', userName: longName, replies: [mother], message: '太棒了' }),
  Comment.of({
    commentId: '3',
    userName: '奶奶',
    message: '从沙发走到我怀里，大家都在鼓掌，宝贝也跟着拍手。'.repeat(6),
  }),
];

/** What the cards of a feed are made of. */
export function FeedSamples() {
  return (
    <Samples title="动态卡片">
      <Sample name="CardTitle">
        <div className={styles.card}>
          <Title userName="妈妈" avatar="mother" />
          <Title userName={longName} avatar="grand_mother" />
          <Title avatar="father" />
          <CardTitle
            userName={longName}
            defaultAssetsAvatar="assets/avatar/uncle.png"
            defaultAssetsPackage="vog_invitation"
            isVip
            onMenuClick={showPoint}
          />
        </div>
      </Sample>
      <Sample name="FeedCachedNetworkImage">
        <div className={`${styles.card} ${styles.row}`}>
          <FeedCachedNetworkImage url={picture} width={56} height={56} />
          <FeedCachedNetworkImage url={picture} width={40} />
          <FeedCachedNetworkImage width={56} height={56} />
        </div>
      </Sample>
      {[1, 2, 3, 4, 5, 12].map((count) => (
        <Sample key={count} name={`GridImage ${count}`}>
          <div className={styles.card}>
            <Pictures count={count} />
          </div>
        </Sample>
      ))}
      <Sample name="CardFootStyle3, CardLike, CardComment">
        <div className={styles.card}>
          <Foot />
          <CardDivider />
          <div className={styles.interactions}>
            <CardLike likers={likers} />
            <CardComment
              comments={comments}
              onCommentClick={({ userName }) => Toast.show(`回复${userName}`)}
              onCommentLongPress={({ userName }) => Toast.show(`长按${userName}`)}
            />
          </div>
        </div>
      </Sample>
    </Samples>
  );
}

/**
 * userName may be left out, as in the third title. The tag and the follow button are turned off
 * here, which the CardTitle written out in the sample doesn't do.
 */
function Title({ userName, avatar }: { userName?: string; avatar: string }) {
  return (
    <CardTitle
      userName={userName}
      defaultAssetsAvatar={`assets/avatar/${avatar}.png`}
      defaultAssetsPackage="vog_invitation"
      showUserTag={false}
      showFollowButton={false}
      onMenuClick={showPoint}
    />
  );
}

const showPoint = ({ x, y }: { x: number; y: number }) => Toast.show(`${x}, ${y}`);

function Pictures({ count }: { count: number }) {
  // Two and four pictures are sized for two columns, the others for three, except that a single
  // one gets a fixed width. The gaps of 5 pixels between columns are taken off together with the
  // 66: three columns give (100vw - 76px) / 3, two give (100vw - 71px) / 2.
  const columns = count === 2 || count === 4 ? 2 : 3;
  // Three columns and three rows make nine places, so the sample with 12 goes past the limit.
  return (
    <GridImage
      itemCount={count}
      // The sides of the gallery and its frames take 66 pixels.
      itemWidth={count === 1 ? '227px' : `calc((100vw - ${66 + 5 * (columns - 1)}px) / ${columns})`}
      mainAxisSpacing={5}
      crossAxisSpacing={5}
      columnCount={3}
      maxRowCount={3}
      expand={false}
      itemBuilder={() => (
        <div className={styles.cell}>
          <FeedCachedNetworkImage url={picture} />
        </div>
      )}
    />
  );
}

/**
 * Only the first entry changes: its tap flips isLiked, and the next render passes that on as
 * selected. The other two have no callback.
 */
function Foot() {
  const [isLiked, setLiked] = useState(false);
  // Spread first in each entry, so that a selected written after it overrides the false given
  // here.
  const plain = { package: 'feed_cards', selected: false };
  return (
    <CardFootStyle3
      infos={[
        {
          ...plain,
          iconPath: 'assets/icon_like_new.svg',
          selectedIconPath: 'assets/icon_thumbup_enable.svg',
          selected: isLiked,
          rightText: '赞',
          callback: () => setLiked(!isLiked),
        },
        { ...plain, iconPath: 'assets/icon_chat_new.svg', rightText: '评论' },
        { ...plain, iconPath: 'assets/icon_share_new.svg', rightText: '分享' },
      ]}
    />
  );
}
