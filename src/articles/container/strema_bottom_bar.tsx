/*
 * Lays out a detail page as a body with a bar below it, and offers two bars for that place. Both
 * lead back by closing the route they are rendered in. One can show marks for commenting,
 * collecting and sharing beside its back button, while the other is a single button as a whole.
 */
import type { ReactNode } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';
import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './strema_bottom_bar.module.css';

/**
 * The name becomes a path within the package: 'back' gives `assets/images/back.svg`.
 */
const createIcon = (name: string) => ({
  asset: `assets/images/${name}.svg`,
  package: 'detail_page_container',
});
const icons = {
  back: createIcon('back'),
  collect: createIcon('collect'),
  share: createIcon('share'),
};

interface StremaBottomBarContainerProps {
  bottomBar: ReactNode;
  children: ReactNode;
}

/** The frame of a detail page: its content, and a bar below it. */
export function StremaBottomBarContainer({ bottomBar, children }: StremaBottomBarContainerProps) {
  return (
    <div className={styles.page}>
      <div className={styles.body}>{children}</div>
      {bottomBar}
    </div>
  );
}

interface StremaBottomBarProps {
  /**
   * A flag that is left out hides its mark, so without any of them the bar has just the way back.
   */
  showComment?: boolean;
  showCollect?: boolean;
  showShare?: boolean;
}

/** The way back, and what one could do with the item. */
export function StremaBottomBar({ showComment, showCollect, showShare }: StremaBottomBarProps) {
  // Read while rendering, since a hook can't be called from the click handler that needs the
  // route.
  const route = useRoute();
  return (
    <div className={styles.bar}>
      <button type="button" aria-label="返回" onClick={() => route.close()}>
        <AssetIcon item={icons.back} width={32} height={32} />
      </button>
      {showComment && <span className={styles.comment}>写评论</span>}
      {showCollect && (
        <span className={styles.collect}>
          <AssetIcon item={icons.collect} width={32} height={32} />
        </span>
      )}
      {showShare && (
        <span className={styles.share}>
          <AssetIcon item={icons.share} width={32} height={32} />
        </span>
      )}
    </div>
  );
}

/**
 * The path is that of `icons.back`, but in another package.
 */
const backIcon = { asset: 'assets/images/back.svg', package: 'detail_pages' };

/** The way back from a page that shows nothing yet, or never will. */
export function BackBottomBar() {
  const route = useRoute();
  return (
    <button
      type="button"
      className={`${styles.bar} ${styles.back}`}
      aria-label="返回"
      onClick={() => route.close()}
    >
      <AssetIcon item={backIcon} width={32} height={32} />
    </button>
  );
}
