/*
 * Shows an article's author next to a follow button. Name and avatar come from the item, but the
 * follow state is kept in interactionCenter under one id drawn when the module loads, so a follow
 * in one bar shows in the bars of other articles too.
 */
import type { BaseItem } from '../../feed/base_item';
import { useChanges } from '../../toolkit/use_changes';
import { useToggleTap } from '../../toolkit/use_toggle_tap';
import { interactionCenter } from '../interactions/interaction_center_model';
import styles from './sections.module.css';
import { WemediaAuthor } from './wemedia_author';

/** Whoever follows an author follows this one, until the app ends. */
const followedId = String(Math.floor(Math.random() * 1_000_000));

/** The author of an article, with a button to follow. */
export function AuthorBar({ item: { sourceInfo } }: { item: BaseItem }) {
  if (!sourceInfo?.name) return null;
  return (
    <div className={styles.authorBar}>
      <WemediaAuthor
        url={sourceInfo.image ?? ''}
        name={sourceInfo.name}
        createTime={new Date()}
        size={40}
      />
      <FollowButton />
    </div>
  );
}

function FollowButton() {
  // This is undefined until a first follow has been taken, which draws like not being followed.
  const isFollowed = useChanges(interactionCenter.changes, () =>
    interactionCenter.isSubscribe('user', followedId),
  );
  // Nothing is set here: the label turns when interactionCenter notifies, so a refused change
  // leaves it as it was.
  const change = useToggleTap(isFollowed, () => {
    if (isFollowed) void interactionCenter.unsubscribe('user', followedId);
    else void interactionCenter.subscribe('user', followedId);
  });
  return (
    <button
      type="button"
      className={`${styles.follow} ${isFollowed ? styles.followed : ''}`}
      onClick={change}
    >
      {isFollowed ? '已关注' : '+ 关注'}
    </button>
  );
}
