/*
 * Draws the like and dislike buttons of an article and two items that can't be tapped. Both states
 * are read from interactionCenter by the item's id; a tap asks it for the opposite, and the button
 * changes once the gateway has accepted that.
 */
import type { BaseItem } from '../../feed/base_item';
import { useChanges } from '../../toolkit/use_changes';
import { useToggleTap } from '../../toolkit/use_toggle_tap';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { interactionCenter } from '../interactions/interaction_center_model';
import styles from './sections.module.css';

/** What one can do with an article. The numbers are the same for all. */
export function ShareBar({ item: { id = '' } }: { item: BaseItem }) {
  // A target that hasn't been acted on gives undefined. It becomes false because React would leave
  // out aria-pressed otherwise.
  const isLiked =
    useChanges(interactionCenter.changes, () => interactionCenter.isLike(id)) ?? false;
  const isHated =
    useChanges(interactionCenter.changes, () => interactionCenter.isHate(id)) ?? false;

  // A like doesn't take back a dislike: each has its own map, so both can be active at once.
  const like = () => (isLiked ? interactionCenter.unlike(id) : interactionCenter.like(id));
  const hate = async () => {
    const isDone = await (isHated ? interactionCenter.unhate(id) : interactionCenter.hate(id));
    console.debug(isDone);
  };

  return (
    <div className={styles.shareBar}>
      <ShareBarItem
        imageName={isLiked ? 'like_selected' : 'like'}
        text="1789"
        name="赞"
        isActive={isLiked}
        onTap={() => void like()}
      />
      <ShareBarItem
        imageName={isHated ? 'dislike_selected' : 'dislike'}
        text="25"
        name="踩"
        isActive={isHated}
        onTap={() => void hate()}
      />
      <ShareBarItem imageName="wechat" text="微信好友" />
      <ShareBarItem imageName="wechat_moment" text="朋友圈" />
    </div>
  );
}

interface ShareBarItemProps {
  /**
   * The file name without folder and ending: like_selected gives assets/images/like_selected.png.
   */
  imageName: string;
  text: string;
  /** What a tap does, where the text doesn't say so. */
  name?: string;
  isActive?: boolean;
  onTap?: () => void;
}

function ShareBarItem({ imageName, text, name, isActive, onTap }: ShareBarItemProps) {
  // This stays above the early return, since hooks must run in the same order on each render.
  const tap = useToggleTap(isActive, onTap);
  const content = (
    <>
      <AssetIcon item={{ asset: `assets/images/${imageName}.png`, package: 'detail_pages' }} />
      {text}
    </>
  );
  if (!onTap) return <span className={styles.shareBarItem}>{content}</span>;
  // The label replaces the content for screen readers, so the like button is read as 赞 1789 and
  // not as a bare number.
  return (
    <button
      type="button"
      className={styles.shareBarItem}
      aria-label={`${name} ${text}`}
      aria-pressed={isActive}
      onClick={tap}
    >
      {content}
    </button>
  );
}
