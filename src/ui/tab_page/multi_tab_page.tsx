import { useId, useState } from 'react';
import { PageController } from '../../toolkit/page_controller';
import { PageView } from '../../toolkit/page_view';
import { MiddleItem } from './middle_item';
import styles from './multi_tab_page.module.css';
import { TabBottomAppBar, type TabBottomAppBarItem } from './tab_bottom_app_bar';
import { TabGuide } from './tab_guide';

export interface MultiTabPageConfiguration {
  readonly items: readonly TabBottomAppBarItem[];
  /** Shows a publish button over the bar, and its text in the middle of the bar. */
  readonly showMiddleItem: boolean;
  readonly centerItemText?: string;
  /** The height of the middle item, and of the space above its text. */
  readonly tabBottomAppBarHeight: number;
  readonly tabBottomAppBarIconHeight: number;
  /** Without one the page makes its own, which starts at `initIndex`. */
  readonly pageController?: PageController;
  readonly initIndex: number;
}

/** Several pages, with a bar of tabs below them. */
export function MultiTabPage({ configuration }: { configuration: MultiTabPageConfiguration }) {
  const { items, pageController, initIndex } = configuration;
  const [controller] = useState(() => pageController ?? new PageController(initIndex));
  const id = useId();
  const pages = items.map(({ text, page }, index) => (
    <div
      key={text}
      id={`${id}-page-${index}`}
      role="tabpanel"
      aria-labelledby={`${id}-tab-${index}`}
      className={styles.page}
    >
      {page}
    </div>
  ));

  return (
    <div className={styles.tabPage}>
      <TabBottomAppBar
        id={id}
        items={items}
        controller={controller}
        middleItem={
          configuration.showMiddleItem && (
            <MiddleItem
              text={configuration.centerItemText}
              height={configuration.tabBottomAppBarHeight}
              iconHeight={configuration.tabBottomAppBarIconHeight}
            />
          )
        }
      />
      <TabGuide />
      <div className={styles.pages}>
        <PageView controller={controller} pages={pages} />
      </div>
    </div>
  );
}
