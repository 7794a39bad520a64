import type { ReactNode } from 'react';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './media_picker_frame.module.css';

interface MediaPickerFrameProps {
  title: string;
  onCancel: () => void;
  /** Whether something lies over the page. */
  inert?: boolean;
  children: ReactNode;
}

/** A page on which the user picks from the phone's photos. Both sides of its head lead back. */
export function MediaPickerFrame({ title, onCancel, inert, children }: MediaPickerFrameProps) {
  return (
    <div className={styles.page} inert={inert}>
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
      {children}
    </div>
  );
}
