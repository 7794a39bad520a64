/*
 * Builds three bars over two widgets, each bound to the viewer's controller. The bars for deletion
 * and for the menu differ in what their one button does, and the one for selection leaves its
 * state to its widget. What happens to the photos is left to the callers' callbacks.
 */
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import type { GalleryController } from './gallery_controller';
import { TopBarWithBtnWidget } from './top_bar_with_btn_widget';
import { TopBarWithSelectWidget } from './top_bar_with_select_widget';

interface MenuBarActions {
  readonly canDelete?: boolean;
  /**
   * Replaces the closing of the viewer, for the arrow and the back key alike, so whoever passes it
   * has to close the viewer.
   */
  readonly closeCallBack?: () => void;
  readonly onDeleteClick?: () => void;
  readonly onDownloadClick?: () => void;
  /** Called as soon as the menu is there, whatever the user does then. */
  readonly statMenuClick?: () => void;
}

/** The bars of the app's viewers. */
export const TopBarWidgetFactory = {
  buildDeleteTobBar: (gallery: GalleryController, title: string, onDeleteClick: () => void) => (
    <TopBarWithBtnWidget
      gallery={gallery}
      title={title}
      iconAsset="assets/delete.svg"
      iconLabel="删除"
      isIconWhite
      onIconClick={onDeleteClick}
    />
  ),

  buildMenuTobBar(
    gallery: GalleryController,
    title: string,
    { canDelete = false, closeCallBack, ...actions }: MenuBarActions,
  ) {
    const showMenu = () => {
      const download = { title: '下载', callback: () => actions.onDownloadClick?.() };
      const remove = { title: '删除', callback: () => actions.onDeleteClick?.() };
      // Deletion stands above the download. Without canDelete it isn't offered, and onDeleteClick
      // is never called.
      BottomSheetModal.showMenu(canDelete ? [remove, download] : [download]);
      actions.statMenuClick?.();
    };
    return (
      <TopBarWithBtnWidget
        gallery={gallery}
        title={title}
        iconAsset="assets/menu.svg"
        iconLabel="更多"
        isIconWhite
        onIconClick={showMenu}
        closeCallBack={closeCallBack}
      />
    );
  },

  // isSelected is where the widget starts; it then flips its own copy and takes this value again
  // when the gallery's revision changes. Without onSelectClick a tap changes nothing.
  buildSelectTobBar: (
    gallery: GalleryController,
    title: string,
    isSelected: boolean,
    onSelectClick?: (isSelected: boolean) => void,
  ) => (
    <TopBarWithSelectWidget
      gallery={gallery}
      title={title}
      select={isSelected}
      selectedCallBack={onSelectClick}
    />
  ),
};
