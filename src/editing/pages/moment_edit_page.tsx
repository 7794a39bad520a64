import { useState } from 'react';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import { Toast } from '../../ui/toast/toast';
import { ask } from './ask';
import { EditPageFrame } from './edit_page_frame';
import { MomentEditPageStat } from './edit_page_stats';
import { MomentEdit, type MomentEditOptions } from './moment_edit';
import { MomentList } from './moment_list';
import { tellFailure } from './tell_failure';

/** Whether the user was asked about a missing diary, until the app ends. */
let hasShowConfirmDialog = false;

/** New photos and videos, already in moments. The user sorts them, writes a diary, and publishes them. */
export function MomentEditPage(props: MomentEditOptions) {
  const route = useRoute();
  const [edit] = useState(() => new MomentEdit(route, props));
  const { familyItem, fromScanIncrease } = edit;
  const [stat] = useState(() => MomentEditPageStat.getDelegate(familyItem));
  const count = useChanges(edit, () => edit.moments.length);
  const [isDragging, setDragging] = useState(false);

  const [commit, isPublishing] = useSingleRun(async () => {
    const isDone = await edit.submitAllMoments();
    if (!isDone) void tellFailure(route, familyItem.familyId);
    else if (route.isOpen) edit.close();
  });

  const publish = () => {
    MomentEditPageStat.statPublishButtonClick(familyItem, fromScanIncrease ? 'addscan' : 'manual');
    if (isPublishing) {
      Toast.show('正在发布中，请稍等');
      return;
    }
    if (edit.hasNotEmptyMomentContent || hasShowConfirmDialog) {
      void commit();
      return;
    }
    hasShowConfirmDialog = true;
    MomentEditPageStat.statDairyCheckDisplay(familyItem);
    const answer = (isConfirmed: boolean) => {
      MomentEditPageStat.statDairyCheckClick(familyItem, isConfirmed ? '1' : '0');
      if (isConfirmed) void commit();
    };
    ask(
      route,
      '还有记录未添加日记，是否现在提交发布？',
      () => answer(true),
      () => answer(false),
    );
  };

  return (
    <RouteAwareUserTrackWidget delegate={stat}>
      <EditPageFrame
        title={count > 1 ? `共${count}条记录` : '编辑记录'}
        publishText={count > 1 ? '全部发布' : '发布'}
        isBusy={isPublishing}
        isDeleteAreaShown={isDragging}
        onBack={() => ask(route, '是否要丢弃本次编辑内容？', () => edit.close())}
        onPublish={publish}
      >
        <MomentList edit={edit} onToggleDeleteArea={setDragging} />
      </EditPageFrame>
    </RouteAwareUserTrackWidget>
  );
}
