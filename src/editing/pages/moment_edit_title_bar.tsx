import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './moment_edit_title_bar.module.css';

const backIcon = { asset: 'assets/back.svg', package: 'moment_edit' };

interface MomentEditTitleBarProps {
  title: string;
  publishText: string;
  onBack: () => void;
  onPublish: () => void;
}

export function MomentEditTitleBar(props: MomentEditTitleBarProps) {
  const { title, publishText, onBack, onPublish } = props;
  return (
    <header className={styles.bar}>
      <div className={styles.row}>
        <button type="button" className={styles.back} aria-label="返回" onClick={onBack}>
          <AssetIcon item={backIcon} />
        </button>
        <h1 className={styles.title}>{title}</h1>
        <button
          type="button"
          className={styles.publish}
          data-long={publishText.length > 2 || undefined}
          onClick={onPublish}
        >
          {publishText}
        </button>
      </div>
    </header>
  );
}
