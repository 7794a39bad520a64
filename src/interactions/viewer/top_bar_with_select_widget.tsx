import { useState } from 'react';
import type { GalleryController } from './gallery_controller';
import { TopBarWithBtnWidget } from './top_bar_with_btn_widget';

interface TopBarWithSelectWidgetProps {
  gallery: GalleryController;
  title: string;
  /** Whether the photo in sight is chosen. */
  select: boolean;
  selectedCallBack?: (isSelected: boolean) => void;
}

/** Lets the user choose the photo in sight. */
export function TopBarWithSelectWidget({
  gallery,
  title,
  select,
  selectedCallBack,
}: TopBarWithSelectWidgetProps) {
  const [isSelected, setSelected] = useState(select);
  // Each page that comes in sight brings its own state.
  const [revision, setRevision] = useState(gallery.revision);
  if (revision !== gallery.revision) {
    setRevision(gallery.revision);
    setSelected(select);
  }

  const toggle = () => {
    if (!selectedCallBack) return;
    setSelected(!isSelected);
    selectedCallBack(!isSelected);
  };

  return (
    <TopBarWithBtnWidget
      gallery={gallery}
      title={title}
      iconAsset={isSelected ? 'assets/select_confirm.svg' : 'assets/select_uncheck.svg'}
      iconLabel={isSelected ? '取消选择' : '选择'}
      onIconClick={toggle}
    />
  );
}
