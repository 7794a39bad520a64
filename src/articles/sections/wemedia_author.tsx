/*
 * Draws an avatar, with a badge if isVip is set, and next to it the name and a date. The frame has
 * a fixed size of its own, so nothing moves when the avatar arrives.
 */
import { AssetIcon } from '../../ui/icons/asset_icon';
import { ForeignImage } from '../images/foreign_image';
import styles from './sections.module.css';
import { ThemeImage } from './theme_image';

interface WemediaAuthorProps {
  /** The address of the avatar. */
  url: string;
  /**
   * If it is empty, the date goes with it and only the avatar is left.
   */
  name: string;
  /**
   * Shown as month and day in local time. Months count from 0, hence the added 1: 5 March gives
   * 3-5.
   */
  createTime: Date;
  /** The diameter of the avatar. */
  size: number;
  isVip?: boolean;
}

const vipBadge = { asset: 'assets/vip.png', package: 'feed_cards' };

/** Who has written an article, and when. */
export function WemediaAuthor({ url, name, createTime, size, isVip }: WemediaAuthorProps) {
  // From 32 up the badge takes a third, so 40 gives about 13.3. Smaller avatars give it a larger
  // share, so 23 gives 10.
  const badgeSize = size >= 32 ? size / 3 : size / 2.3;
  return (
    <div className={styles.author}>
      <span className={styles.avatar} style={{ width: size, height: size }}>
        <ForeignImage url={url} className={styles.face} />
        {isVip && (
          <span className={styles.badge}>
            <ThemeImage opacity={0.7}>
              <AssetIcon item={vipBadge} width={badgeSize} height={badgeSize} />
            </ThemeImage>
          </span>
        )}
      </span>
      {name && (
        <div className={styles.desc}>
          <p>
            <b className={styles.name}>{name}</b>
            <span className={styles.platform}>潮汐号</span>
          </p>
          <p className={styles.time}>{`${createTime.getMonth() + 1}-${createTime.getDate()}`}</p>
        </div>
      )}
    </div>
  );
}
