import { useState } from 'react';
import styles from './follow_button.module.css';

/** Says whether the user follows somebody. Nobody else is told. */
export function FollowButton() {
  const [followed, setFollowed] = useState(false);
  return (
    <button type="button" className={styles.button} onClick={() => setFollowed(!followed)}>
      {followed ? '已关注' : '关注'}
    </button>
  );
}
