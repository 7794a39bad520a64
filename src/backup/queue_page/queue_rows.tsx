import { useVirtualizer } from '@tanstack/react-virtual';
import { memo, type RefObject, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { countColumns } from '../../feed/cards/grid_image';
import { MomentGrid } from '../../interactions/media_grid/moment_grid';
import { DateTitle } from '../../moments/days/date_title';
import type { MomentItem } from '../../moments/media/moment_item';
import { MomentUploadState } from '../../moments/queue/queue_state';
import { afterFrame } from '../../platform/after_frame';
import { ScanDetectEvent, scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../../ui/asset_url';
import { estimateGridHeight } from '../estimate_grid_height';
import styles from './queue_rows.module.css';
import { leaveTime, type UploadQueue } from './upload_queue';

interface QueueRowsProps {
  queue: UploadQueue;
  /** The page's, which has more above the rows. */
  scroller: RefObject<HTMLElement | null>;
  /** Asked whenever a scan has found something: whether to scroll to the last moment. */
  canFollow: () => boolean;
}

/** The moments that wait or are on their way. Only those in sight are there, and a few around them. */
export function QueueRows({ queue, scroller, canFollow }: QueueRowsProps) {
  const moments = useChanges(queue, () => queue.moments);
  const list = useRef<HTMLDivElement>(null);
  const top = list.current?.offsetTop ?? 0;
  const virtualizer = useVirtualizer({
    count: moments?.length ?? 0,
    getScrollElement: () => scroller.current,
    getItemKey: useCallback((index: number) => moments?.[index]?.momentId ?? index, [moments]),
    estimateSize: (index) => estimateHeight(moments?.[index] as MomentItem),
    scrollMargin: top,
    overscan: 2,
    // What is uploaded goes, and what is being looked at stays in its place.
    anchorTo: scroller.current?.scrollTop ? 'end' : 'start',
    scrollEndThreshold: Number.NEGATIVE_INFINITY,
  });

  const follow = useEffectEvent(async () => {
    await afterFrame();
    if (queue.status === 'PROCESSING' || !canFollow()) return;
    virtualizer.scrollToEnd({ behavior: 'smooth' });
  });
  useEffect(
    () =>
      scanDetectNotifier.subscribe(({ code }) => {
        const isOwn = scanDetectNotifier.familyId === queue.familyId;
        const { ON_SCAN_DETECT_FINISH, ON_MOMENT_ITEM_READY } = ScanDetectEvent;
        const isFound = code === ON_SCAN_DETECT_FINISH || code === ON_MOMENT_ITEM_READY;
        if (isOwn && isFound) void follow();
      }),
    [queue],
  );

  useEffect(() => {
    // A scan has left the list at its end, or on the way there, and the backup begins at the top.
    const end = queue.subscribe(async () => {
      if (queue.status !== 'PROCESSING') return;
      end();
      virtualizer.scrollToOffset(0);
      // Browsers add what a glide has moved since the last frame.
      await afterFrame();
      virtualizer.scrollToOffset(0);
    });
    return end;
  }, [queue, virtualizer]);

  if (!moments) return null;
  if (moments.length === 0) return <NoContent />;
  const rows = virtualizer.getVirtualItems();
  return (
    <div ref={list} style={{ height: virtualizer.getTotalSize() }}>
      <div style={{ paddingTop: (rows[0]?.start ?? top) - top }}>
        {rows.map(({ key, index }) => {
          const moment = moments[index];
          return (
            <div key={key} ref={virtualizer.measureElement} data-index={index}>
              {moment && <Row queue={queue} moment={moment} />}
            </div>
          );
        })}
      </div>
    </div>
  );
}

function NoContent() {
  return (
    <div className={styles.empty}>
      <img
        src={assetUrl('assets/upload/noContent.png', 'scan_detect')}
        width={140}
        height={124}
        alt=""
      />
      没有等待备份的记录啦
    </div>
  );
}

/** With its head and the line below it. */
function estimateHeight({ medias }: MomentItem) {
  return 75 + estimateGridHeight(medias.length, countColumns(medias.length, 3));
}

interface RowProps {
  queue: UploadQueue;
  moment: MomentItem;
}

const Row = memo(function Row({ queue, moment }: RowProps) {
  const isLeaving = useChanges(queue, () => queue.isLeaving(moment));
  const { dateItem, momentTime = 0 } = moment;
  return (
    <section
      className={isLeaving ? styles.leaving : undefined}
      style={{ animationDuration: `${leaveTime}ms` }}
    >
      <div className={styles.moment}>
        <DateTitle time={dateItem?.date ?? momentTime} showBgImage={false}>
          <MomentState queue={queue} moment={moment} />
        </DateTitle>
        <MomentGrid momentItem={moment} expand />
      </div>
    </section>
  );
});

const stateTexts: Readonly<Record<number, string>> = {
  [MomentUploadState.uploading]: '备份中',
  [MomentUploadState.done]: '备份完成',
};

function MomentState({ queue, moment }: RowProps) {
  const state = useChanges(queue, () => queue.getMomentState(moment));
  if (state !== MomentUploadState.failed) {
    return <span className={styles.state}>{stateTexts[state] ?? '等待备份'}</span>;
  }
  return (
    <button type="button" className={styles.failure} onClick={() => queue.retry(moment)}>
      备份失败，点击重试
    </button>
  );
}
