import { AssetIcon } from '../../ui/icons/asset_icon';
import type { MediaInfo } from '../base_item';
import styles from './card_like.module.css';

const separation = { asset: 'assets/icon_separation.svg', package: 'feed_cards' };

/** Says who likes an item. */
export function CardLike({ likers }: { likers: readonly MediaInfo[] }) {
  const named = likers.filter(({ name }) => name);
  return (
    <div className={styles.likers}>
      {named.map(({ id, name }, index) => (
        <span key={id ?? index} className={styles.liker}>
          <span className={styles.name}>{name}</span>
          {index < named.length - 1 && (
            <span className={styles.separation}>
              <AssetIcon item={separation} width={6} height={15} color="var(--jux-emphasisClick)" />
            </span>
          )}
        </span>
      ))}
      <span className={styles.end}> 点了赞</span>
    </div>
  );
}
