import { ForeignImage } from '../images/foreign_image';
import styles from './comment_user_icon.module.css';

interface CommentUserIconProps {
  url?: string;
  width: number;
  height: number;
  /** Of the white ring around the picture. */
  borderWidth?: number;
}

/** The picture of whoever has written a comment, and a plain circle until it is there. */
export function CommentUserIcon({ url, width, height, borderWidth }: CommentUserIconProps) {
  return (
    <div className={styles.userIcon} style={{ width, height }}>
      <ForeignImage url={url} className={styles.picture} style={{ borderWidth }} />
    </div>
  );
}
