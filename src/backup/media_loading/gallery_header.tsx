import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './gallery_header.module.css';

interface GalleryHeaderProps {
  title: string;
  onCancel: () => void;
}

/** The head of a page on which the user picks from the phone's photos. Both its sides lead back. */
export function GalleryHeader({ title, onCancel }: GalleryHeaderProps) {
  return (
    <NavHeader
      height={48}
      title={<span className={styles.title}>{title}</span>}
      left={
        <span className={styles.left}>
          <BackButton onTap={onCancel} />
        </span>
      }
      right={
        <button type="button" className={styles.cancel} onClick={onCancel}>
          取消
        </button>
      }
    />
  );
}
