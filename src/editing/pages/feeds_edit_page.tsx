import { useEffect, useEffectEvent, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { type FeedItem, MomentStatus } from '../../moments/feed_item';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { deleteNow } from '../../timeline/card/delete_moment';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import { Toast } from '../../ui/toast/toast';
import { getContent } from '../edited_moment';
import { ask } from './ask';
import { EditPageFrame } from './edit_page_frame';
import { FeedEditPageStat } from './edit_page_stats';
import { FeedEdit } from './feed_edit';
import { MomentEditItem } from './moment_edit_item';
import { tellFailure } from './tell_failure';

const words = {
  changed: '家人刚刚修改过此记录，请确认后再发布',
  deleted: '此记录已被删除',
  kept: '此记录已被删除，请先复制需要保留的文字',
};

/** Whether the user was asked about a missing diary here, until the app ends. */
let hasShowConfirmDialog = false;

interface FeedsEditPageProps {
  moment: FeedItem;
  familyItem: FamilyItem;
}

/** One published moment, whose day, diary and medias the user changes for the whole family. */
export function FeedsEditPage({ moment, familyItem }: FeedsEditPageProps) {
  const route = useRoute();
  const [edit] = useState(() => new FeedEdit(familyItem, moment));
  const [stat] = useState(() => FeedEditPageStat.getDelegate(familyItem));
  const wrapper = useChanges(edit, () => edit.feedItemWrapper);
  const [isDragging, setDragging] = useState(false);

  const hasBegun = () => isDragging || appNavigator.top !== route || wrapper.hasModify;

  /** What the user has written is nowhere else, so it stays until they leave. */
  const tellDeleted = () => {
    if (!route.isOpen) return;
    Toast.show(wrapper.hasModify ? words.kept : words.deleted, { duration: 2 });
    if (!hasBegun()) route.close();
  };

  /** The card can be days old. Once the user has begun, a save tells whether it was. */
  const follow = useEffectEvent((newest: FeedItem | undefined) => {
    if (newest?.status === MomentStatus.deleted) {
      tellDeleted();
      return;
    }
    const { revision, status } = wrapper.feedItem;
    const isOther = newest?.revision !== revision || newest?.status !== status;
    if (newest && isOther && !hasBegun()) edit.rebase(newest);
  });
  const followDeletion = useEffectEvent((momentId: string) => {
    // The user's own deletion closes the page once it is done.
    if (momentId === wrapper.momentId && !isDeleting) tellDeleted();
  });
  useEffect(() => {
    void edit.fetchMoment().then((newest) => follow(newest));
    return momentNotifier.subscribe(({ code, data }) => {
      if (code === MomentEvent.ON_MOMENT_DELETE) followDeletion(data.momentId);
    });
  }, [edit]);

  const [commit, isPublishing] = useSingleRun(async () => {
    const result = await edit.submit();
    if (result === 'saved') route.close();
    else if (result === 'deleted') tellDeleted();
    else if (result === 'failed') void tellFailure(route, familyItem.familyId);
    else if (route.isOpen) Toast.show(words.changed, { duration: 2 });
  });

  const [remove, isDeleting] = useSingleRun(async () => {
    if (await deleteNow(wrapper.feedItem)) route.close();
  });

  const askToDelete = () => ask(route, '确定删除此记录？', () => void remove());

  const publish = () => {
    if (isDeleting) return;
    if (isPublishing) {
      Toast.show('正在发布中，请稍等');
    } else if (!wrapper.hasModify) {
      route.close();
    } else if (!getContent(wrapper) && wrapper.mediaWrappers.length === 0) {
      askToDelete();
    } else if (getContent(wrapper) || hasShowConfirmDialog) {
      void commit();
    } else {
      hasShowConfirmDialog = true;
      ask(route, '还有记录未添加日记，是否现在提交发布？', () => void commit());
    }
  };

  const leave = () => {
    if (wrapper.hasModify) ask(route, '是否要丢弃本次编辑内容？', () => route.close());
    else route.close();
  };

  return (
    <RouteAwareUserTrackWidget delegate={stat}>
      <EditPageFrame
        title="编辑记录"
        publishText="发布"
        isBusy={isPublishing || isDeleting}
        isDeleteAreaShown={isDragging}
        onBack={leave}
        onPublish={publish}
      >
        <MomentEditItem
          moment={wrapper}
          familyItem={familyItem}
          onToggleDeleteArea={setDragging}
          onChangeTime={(time) => {
            wrapper.publishTime = time;
          }}
          onDelete={askToDelete}
        />
      </EditPageFrame>
    </RouteAwareUserTrackWidget>
  );
}
