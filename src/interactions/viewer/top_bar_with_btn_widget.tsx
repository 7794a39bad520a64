import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { ViewerBar } from './default_top_bar';
import type { GalleryController } from './gallery_controller';
import styles from './top_bar_with_btn_widget.module.css';

interface TopBarWithBtnWidgetProps {
  gallery: GalleryController;
  title: string;
  /** A drawing of the package "scan_detect". */
  iconAsset: string;
  iconLabel: string;
  /** White, or in its own colours. */
  isIconWhite?: boolean;
  onIconClick: () => void;
  /** Takes the place of closing the viewer, also for the back key. */
  closeCallBack?: () => void;
}

/** A bar with the way back, a title and one action. */
export function TopBarWithBtnWidget({
  gallery,
  title,
  iconAsset,
  iconLabel,
  isIconWhite = false,
  onIconClick,
  closeCallBack,
}: TopBarWithBtnWidgetProps) {
  useBackGuard(() => {
    closeCallBack?.();
    return !closeCallBack;
  });
  return (
    <ViewerBar title={title} onClose={closeCallBack ?? (() => gallery.close())}>
      <button type="button" className={styles.action} aria-label={iconLabel} onClick={onIconClick}>
        <AssetIcon
          item={{ asset: iconAsset, package: 'scan_detect' }}
          color={isIconWhite ? 'white' : undefined}
        />
      </button>
    </ViewerBar>
  );
}
