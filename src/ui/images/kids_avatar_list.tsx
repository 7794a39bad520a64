import styles from './kids_avatar_list.module.css';
import { VogCircleAvatar } from './vog_circle_avatar';

interface KidsAvatarListProps {
  /** One for each kid, empty for a kid without a picture. */
  avatarUrls?: readonly string[];
  avatarSize: number;
  /** The width of the white ring around each picture. */
  borderWidth: number;
  /** From one left edge to the next. It is less where there is no room for all. */
  itemOffset: number;
  onTapAvatar?: (index: number) => void;
}

/** Round pictures in a row, each over the edge of the last. */
export function KidsAvatarList({
  avatarUrls = [],
  avatarSize,
  borderWidth,
  itemOffset,
  onTapAvatar,
}: KidsAvatarListProps) {
  if (avatarUrls.length === 0) return null;
  const size = avatarSize + 2 * borderWidth;
  const offsets = `minmax(0, ${itemOffset}px) `.repeat(avatarUrls.length - 1);

  return (
    <div className={styles.list} style={{ gridTemplateColumns: `${offsets}${size}px` }}>
      {avatarUrls.map((url, index) => (
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: kids without a picture are all the same
          key={index}
          className={styles.avatar}
          style={{ width: size, padding: borderWidth }}
        >
          <VogCircleAvatar size={avatarSize} url={url} imageSize={100} />
          {onTapAvatar && (
            <button
              type="button"
              className={styles.tapArea}
              aria-label={`第${index + 1}个宝贝`}
              onClick={() => onTapAvatar(index)}
            />
          )}
        </div>
      ))}
    </div>
  );
}
