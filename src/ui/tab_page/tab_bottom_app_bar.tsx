import { type KeyboardEvent, type ReactNode, useRef } from 'react';
import type { PageController } from '../../toolkit/page_controller';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../asset_url';
import styles from './tab_bottom_app_bar.module.css';

/** How soon the second tap of a double tap follows the first one, in milliseconds. */
const doubleTapTime = 300;

export interface TabBottomAppBarItem {
  readonly iconPath: string;
  readonly activeIconPath: string;
  readonly text: string;
  readonly page: ReactNode;
  /** Called for a double tap on the tab while it is the selected one. */
  readonly onSelectedDoubleTap?: () => void;
}

interface TabBottomAppBarProps {
  /** What the ids of the tabs and of their pages begin with. */
  id: string;
  items: readonly TabBottomAppBarItem[];
  controller: PageController;
  middleItem: ReactNode;
}

export function TabBottomAppBar({ id, items, controller, middleItem }: TabBottomAppBarProps) {
  const selected = useChanges(controller, () => controller.page);
  const tabs = items.map((item, index) => (
    <Tab
      key={item.text}
      id={`${id}-tab-${index}`}
      pageId={`${id}-page-${index}`}
      item={item}
      isSelected={index === selected}
      onSelect={() => controller.jumpToPage(index)}
    />
  ));
  const middle = Math.floor(items.length / 2);

  /** The arrow keys select the neighbouring tab, as users of a keyboard expect it. */
  const moveByKey = ({ key }: KeyboardEvent) => {
    const step = { ArrowLeft: items.length - 1, ArrowRight: 1 }[key];
    if (!step) return;
    const index = (selected + step) % items.length;
    controller.jumpToPage(index);
    document.getElementById(`${id}-tab-${index}`)?.focus();
  };

  return (
    <div role="tablist" className={styles.bar} onKeyDown={moveByKey}>
      {tabs.slice(0, middle)}
      {middleItem}
      {tabs.slice(middle)}
    </div>
  );
}

interface TabProps {
  id: string;
  pageId: string;
  item: TabBottomAppBarItem;
  isSelected: boolean;
  onSelect: () => void;
}

function Tab({ id, pageId, item, isSelected, onSelect }: TabProps) {
  const lastTap = useRef(Number.NEGATIVE_INFINITY);

  // The browser's own double click would also count a first tap that has only selected the tab.
  const handleTap = (time: number) => {
    const isSecond = time - lastTap.current < doubleTapTime;
    lastTap.current = isSelected && !isSecond ? time : Number.NEGATIVE_INFINITY;
    if (!isSelected) onSelect();
    else if (isSecond) item.onSelectedDoubleTap?.();
  };

  return (
    <button
      type="button"
      role="tab"
      id={id}
      aria-selected={isSelected}
      aria-controls={isSelected ? pageId : undefined}
      tabIndex={isSelected ? 0 : -1}
      className={styles.tab}
      onClick={(event) => handleTap(event.timeStamp)}
    >
      {/* Both are there when the tab is tapped, but only the one in sight comes with the first frame. */}
      <img
        className={styles.icon}
        src={assetUrl(item.iconPath)}
        loading={isSelected ? 'lazy' : 'eager'}
        alt=""
      />
      <img
        className={styles.activeIcon}
        src={assetUrl(item.activeIconPath)}
        loading={isSelected ? 'eager' : 'lazy'}
        alt=""
      />
      {item.text}
    </button>
  );
}
