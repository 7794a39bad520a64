/*
 * Draws the title bar and a hint that names whose photos are expected. Going back is left to
 * onBack, so that the page can ask first.
 */
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './scan_confirm_header.module.css';

interface ScanConfirmHeaderProps {
  kidsName: string;
  onBack: () => void;
}

export function ScanConfirmHeader({ kidsName, onBack }: ScanConfirmHeaderProps) {
  return (
    <>
      <NavHeader height={56} left={<BackButton onTap={onBack} />} title="扫描完成" />
      <p className={styles.hint}>
        如果不是 <span className={styles.kids}>{kidsName}</span> 的照片，可以点击删除哦
      </p>
    </>
  );
}
