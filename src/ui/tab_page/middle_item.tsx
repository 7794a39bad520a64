import { assetUrl } from '../asset_url';
import styles from './middle_item.module.css';

interface MiddleItemProps {
  text?: string;
  height: number;
  iconHeight: number;
}

/** The publish button on the edge of the bar, with its text in the bar. */
export function MiddleItem({ text = '', height, iconHeight }: MiddleItemProps) {
  const icon = assetUrl('assets/images/tabs/publish.png', 'multi_tab_page');
  return (
    <div className={styles.item} style={{ height, paddingTop: iconHeight }}>
      {text}
      {/* The bar rises around the button. */}
      <svg className={styles.rise} viewBox="0 0 100 20" aria-hidden="true">
        <path d="M0 20C22 20 26 0 50 0C70 0 78 20 100 20Z" />
      </svg>
      <button type="button" className={styles.button} aria-label={text}>
        <img src={icon} width={24} height={24} alt="" />
      </button>
    </div>
  );
}
