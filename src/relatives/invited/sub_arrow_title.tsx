import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './sub_arrow_title.module.css';

const arrow = { asset: 'assets/arrowDown.png', package: 'vog_invitation' };

interface SubArrowTitleProps {
  title: string;
  isExpanded: boolean;
}

/** A small title with an arrow that turns round when what belongs to it unfolds. */
export function SubArrowTitle({ title, isExpanded }: SubArrowTitleProps) {
  return (
    <span className={styles.title}>
      {title}
      <span className={styles.arrow} data-expanded={isExpanded || undefined}>
        <AssetIcon item={arrow} width={12} height={12} />
      </span>
    </span>
  );
}
