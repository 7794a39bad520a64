/*
 * Shows either the log of the increase scan or, if that is empty, the last full scan with gallery
 * counts, a summary and its items. Log, summary and items are put into state at the first render,
 * so later renders keep them. The counts arrive afterwards and replace the zeros. The page owns
 * the ref of the scrolling element and passes it down, because the virtual list has to watch that
 * element and not itself.
 */
import { useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { TitledPage } from '../../ui/widgets/titled_page';
import { increaseLog } from '../increase/increase_log';
import { EasterEggStatistics } from '../stats/easter_egg_statistics';
import { describeLastScan } from './describe_last_scan';
import { countGallery, noCounts } from './gallery_counts';
import { ItemResult } from './item_result';
import styles from './last_detect_result_page.module.css';

/** For developers: what the last scan has done, as it was when the page opened. */
export function LastDetectResultPage() {
  const content = useRef<HTMLElement>(null);
  // A state without a setter, so a scan that runs meanwhile doesn't swap the view.
  const [log] = useState(increaseLog.text);
  return (
    <TitledPage title="上次扫描结果" content={content}>
      {log ? <p className={styles.log}>{log}</p> : <LastScan scroller={content} />}
    </TitledPage>
  );
}

function LastScan({ scroller }: { scroller: RefObject<HTMLElement | null> }) {
  const [counts, setCounts] = useState(noCounts);
  // The function is passed, not called: React runs it once, at the first render.
  const [summary] = useState(describeLastScan);
  // `void` keeps the promise from being returned, since React takes an effect's result for its
  // clean-up.
  useEffect(() => void countGallery().then(setCounts), []);
  return (
    <>
      <div className={styles.head}>
        <h2 className={styles.title}>相册数量信息</h2>
        {Object.entries(counts).map(([name, count]) => (
          <p key={name}>{`${name}: ${count}`}</p>
        ))}
        <hr />
        <p className={styles.summary}>{summary}</p>
      </div>
      <ItemResults scroller={scroller} />
    </>
  );
}

/** Thousands, so only those in sight are there. Each is as high as it is wide. */
function ItemResults({ scroller }: { scroller: RefObject<HTMLElement | null> }) {
  const [items] = useState(EasterEggStatistics.resultList);
  const list = useRef<HTMLUListElement>(null);
  const virtualizer = useVirtualizer({
    count: items.length,
    // Read when the virtualizer asks, as the ref is still empty during the first render.
    getScrollElement: () => scroller.current,
    // The width serves as height, which makes the rows square. It is 0 until the element exists.
    estimateSize: () => scroller.current?.clientWidth ?? 0,
    scrollMargin: list.current?.offsetTop ?? 0,
  });
  return (
    <ul ref={list} className={styles.list} style={{ height: virtualizer.getTotalSize() }}>
      {virtualizer.getVirtualItems().map(({ index, start, size }) => {
        const item = items[index];
        // `start` counts from the top of the scrolled content, `top` from the list, which begins
        // below the head. With a head of 600 and rows of 360, the third row starts at 1320 and
        // gets a `top` of 720.
        const top = start - virtualizer.options.scrollMargin;
        return (
          <li key={index} className={styles.entry} style={{ top, height: size }}>
            {item && <ItemResult item={item} index={index} />}
          </li>
        );
      })}
    </ul>
  );
}
