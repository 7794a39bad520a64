/*
 * Imitates a paged list with timers in place of a server. Refreshing and loading each start a
 * timer that changes the list state and then reports the outcome to the controller: completed,
 * loaded, failed or no more data. The number of pages decides how many days are drawn, and each
 * day prints which update it belongs to.
 */
import { useState } from 'react';
import { PullToRefresh } from '../toolkit/pull_to_refresh/pull_to_refresh';
import { RefreshController } from '../toolkit/pull_to_refresh/refresh_controller';
import { TapArea } from '../ui/extend_listview/tap_area';
import { Toast } from '../ui/toast/toast';
import styles from './pull_sample_page.module.css';
import { SamplePage } from './sample_page';

const pageSize = 8;
const lastPage = 5;

/** A list that refreshes and loads more. The third page can't be loaded at first. */
export function PullSamplePage() {
  const [controller] = useState(() => new RefreshController());
  // State instead of a ref, so that the page renders again once the element is there and
  // PullToRefresh gets it.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [list, setList] = useState({ updates: 0, pages: 1, hasFailed: false });

  const refresh = () =>
    setTimeout(() => {
      // Back to one page, and the failure will come again.
      setList(({ updates }) => ({ updates: updates + 1, pages: 1, hasFailed: false }));
      controller.refreshCompleted();
    }, 1500);

  const load = () =>
    setTimeout(() => {
      // With two pages shown, the first try fails and leaves the pages alone; hasFailed lets the
      // next one through.
      if (list.pages === 2 && !list.hasFailed) {
        setList({ ...list, hasFailed: true });
        controller.loadFailed();
        return;
      }
      setList({ ...list, pages: list.pages + 1 });
      // From four pages to five, 5 < 5 is false: the list ends with 40 days.
      if (list.pages + 1 < lastPage) controller.loadComplete();
      else controller.loadNoData();
    }, 800);

  return (
    <SamplePage title="下拉刷新" name="samplepull" content={setScroller}>
      <PullToRefresh
        controller={controller}
        onRefresh={refresh}
        onLoading={load}
        scroller={scroller}
      >
        {Array.from({ length: list.pages * pageSize }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a day is known by its place
          <TapArea key={index} onTap={() => Toast.show(`第${index + 1}天`)}>
            <p className={styles.day}>
              第{index + 1}天<small>第{list.updates + 1}版</small>
            </p>
          </TapArea>
        ))}
      </PullToRefresh>
    </SamplePage>
  );
}
