import type { ReactNode } from 'react';
import type { Route } from '../../toolkit/navigator/route';
import styles from './bottom_sheet_modal.module.css';
import { showBottomSheet } from './show_bottom_sheet';

/** One row of a menu. */
export interface MenuItemInfo {
  readonly title: string;
  callback(): void;
}

/** A row that tells more: an icon before its title, and a note below. */
export interface DetailMenuInfo extends MenuItemInfo {
  readonly icon: ReactNode;
  readonly detail: ReactNode;
}

export const BottomSheetModal = {
  /** Shows a menu. A tap on a row closes it, then runs the row's action. */
  showMenu(
    items: readonly (MenuItemInfo | DetailMenuInfo)[],
    { showCancel = true }: { showCancel?: boolean } = {},
  ) {
    showBottomSheet('菜单', (route) => (
      <div className={styles.menu}>
        {items.map((item) => (
          <MenuItem key={item.title} route={route} item={item} />
        ))}
        {showCancel && (
          <>
            <div className={styles.gap} />
            <button type="button" className={styles.cancel} onClick={() => route.close()}>
              取消
            </button>
          </>
        )}
      </div>
    ));
  },
};

function MenuItem({ route, item }: { route: Route; item: MenuItemInfo | DetailMenuInfo }) {
  const choose = () => {
    if (!route.isOpen) return;
    route.close();
    item.callback();
  };
  const isDetailed = 'detail' in item;
  return (
    <button
      type="button"
      className={styles.item}
      data-detailed={isDetailed || undefined}
      onClick={choose}
    >
      <span className={styles.title}>
        {isDetailed && item.icon}
        {item.title}
      </span>
      {isDetailed && item.detail}
    </button>
  );
}
