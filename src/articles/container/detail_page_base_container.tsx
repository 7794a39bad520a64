/*
 * Puts a pull-to-refresh view into a scrolling element of its own, and hands one `Item` to
 * whatever is rendered inside by way of a context.
 */
import { type ComponentProps, useState } from 'react';
import { PullToRefresh } from '../../toolkit/pull_to_refresh/pull_to_refresh';
import { RefreshController } from '../../toolkit/pull_to_refresh/refresh_controller';
import styles from './detail_page_base_container.module.css';
import { Item, ItemContext } from './item';

type DetailPageBaseContainerProps = Omit<
  ComponentProps<typeof PullToRefresh>,
  'controller' | 'footer' | 'scroller'
> & { controller?: RefreshController };

/** The sections of a detail page, one below the other. Its end loads more without a word. */
export function DetailPageBaseContainer<Value>({
  controller,
  enablePullDown = false,
  ...refresher
}: DetailPageBaseContainerProps) {
  // Made once for each mounted container, so the sections keep the same item through later
  // renders.
  const [item] = useState(() => new Item<Value>());
  const [ownController] = useState(() => new RefreshController());
  // A state and not a ref, as the view needs another render to get the element: the first one
  // passes null, before anything is mounted.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  return (
    <ItemContext value={item}>
      <main ref={setScroller} className={styles.scroller}>
        <PullToRefresh
          {...refresher}
          controller={controller ?? ownController}
          enablePullDown={enablePullDown}
          footer={() => null}
          scroller={scroller}
        />
      </main>
    </ItemContext>
  );
}
