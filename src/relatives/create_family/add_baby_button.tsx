import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './add_baby_button.module.css';

const maxBabies = 3;

const icon = { asset: 'assets/add.png', package: 'vog_family' };

interface AddBabyButtonProps {
  /** How many kids there are already. */
  count: number;
  onTap: () => void;
}

/** Adds one more kid below the others, as long as the family may have more. */
export function AddBabyButton({ count, onTap }: AddBabyButtonProps) {
  if (count >= maxBabies) return null;
  return (
    <button type="button" className={styles.add} onClick={onTap}>
      <AssetIcon item={icon} />
      添加第{count + 1}个宝贝
    </button>
  );
}
