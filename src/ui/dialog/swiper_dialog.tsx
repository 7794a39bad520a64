import { CloseButton } from '../widgets/close_button';
import { DialogPanel } from './dialog_panel';
import { PillButton } from './pill_button';
import { Swiper } from './swiper';
import styles from './swiper_dialog.module.css';

interface SwiperDialogProps {
  title: string;
  actionText: string;
  /** The paths of the pictures. */
  swiperImageList: readonly string[];
  /** What is written in each picture. */
  swiperWords?: readonly string[];
  closeCallback?: () => void;
  actionCallback?: () => void;
}

/** Shows the way in pictures. Its buttons leave it open: their actions close it. */
export function SwiperDialog({
  title,
  actionText,
  swiperImageList,
  swiperWords,
  closeCallback,
  actionCallback,
}: SwiperDialogProps) {
  return (
    <DialogPanel label={title} className={styles.dialog}>
      <Swiper images={swiperImageList} words={swiperWords} />
      <PillButton isPrimary className={styles.action} onClick={actionCallback}>
        {actionText}
      </PillButton>
      <h2 className={styles.title}>{title}</h2>
      <CloseButton onTap={closeCallback} />
    </DialogPanel>
  );
}
