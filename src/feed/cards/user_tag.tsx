import styles from './user_tag.module.css';

/** A word about a user, beside the name. */
export function UserTag({ text }: { text: string }) {
  return <span className={styles.tag}>{text}</span>;
}
