import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './delete_area.module.css';

const icon = { asset: 'assets/delete.svg', package: 'moment_edit' };

/** The red bar along the lower edge of a page, over its content. A tile that is dropped on it is deleted. */
export function DeleteArea() {
  return (
    <div className={styles.area} data-delete-area="">
      <AssetIcon item={icon} width={32} height={32} color="var(--white)" semanticsLabel="删除" />
    </div>
  );
}
