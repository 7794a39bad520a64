import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './arrow_title.module.css';

const arrow = { asset: 'assets/header_arrow.svg', package: 'vog_invitation' };

interface ArrowTitleProps {
  title: string;
  isOpen: boolean;
}

/** A page's title with an arrow that turns round while what belongs to it is open. */
export function ArrowTitle({ title, isOpen }: ArrowTitleProps) {
  return (
    <span className={styles.title}>
      <span className={styles.text}>{title}</span>
      <span className={styles.arrow} data-open={isOpen || undefined}>
        <AssetIcon item={arrow} width={12} height={12} color="var(--emphasis80)" />
      </span>
    </span>
  );
}
