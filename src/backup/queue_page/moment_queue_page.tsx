import { useEffect, useState } from 'react';
import { FamilyModel } from '../../family/family_model';
import { getFamilyIds } from '../../family/get_families';
import { MomentManager } from '../../moments/engine/moment_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MomentQueueItem } from '../../moments/queue/moment_queue_item';
import { MomentQueueActiveState } from '../../moments/queue/queue_state';
import { useRoute } from '../../toolkit/navigator/use_route';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './moment_queue_page.module.css';

/** For developers: the first backup run among those of the user's families, as it was when the page opened. */
export function MomentQueuePage() {
  const route = useRoute();
  const [lines, setLines] = useState(['加载中']);
  useEffect(() => void describeFirstRun().then(setLines), []);
  return (
    <div className={styles.page}>
      <NavHeader
        height={48}
        left={<BackButton onTap={() => route.close()} />}
        title={<span className={styles.title}>备份任务状态</span>}
      />
      <main className={styles.lines}>{lines.join('\n')}</main>
    </div>
  );
}

async function describeFirstRun() {
  const families = await FamilyModel.getFamilies();
  for (const familyId of getFamilyIds(families)) {
    await openMomentModel(familyId);
    const run = MomentManager.momentQueueModel.loadActiveItem(familyId);
    if (run) return describeRun(run);
  }
  return ['无激活队列'];
}

const stateTexts: Readonly<Record<number, string>> = {
  [MomentQueueActiveState.processing]: '文件备份中',
  [MomentQueueActiveState.finished]: '全部备份已完成',
};

function describeRun({ familyId, active, momentList, detail }: MomentQueueItem) {
  const { totalCount = 0, totalSuccessCount = 0, uploadInfoMap } = detail ?? {};
  const moments = momentList.map((id) => {
    const { momentContent = '' } = MomentManager.findMomentItem(familyId, id) ?? {};
    const info = uploadInfoMap?.get(id);
    const counts = info
      ? `[状态:${info.finish ? '完成' : '未完成'}][成功数:${info.successCount}][失败数:${info.failedCount}]`
      : '';
    return `[moment内容:${momentContent}]${counts}`;
  });
  return [
    stateTexts[active] ?? '备份出错',
    `总文件数:${totalCount},     总成功数:${totalSuccessCount}`,
    ...moments,
  ];
}
