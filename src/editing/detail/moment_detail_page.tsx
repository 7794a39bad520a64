import { useEffect, useState } from 'react';
import { DayName } from '../../moments/days/day_name';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { ErrorTipWidget } from '../../ui/page_states/error_tip_widget';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { DetailFooter } from './detail_footer';
import { MomentDetail } from './moment_detail';
import { MomentDetailContent } from './moment_detail_content';
import styles from './moment_detail_page.module.css';
import { MomentDetailPageDelegate, PageDetailStat } from './page_detail_stat';
import { showOptionDialog } from './show_option_dialog';

interface MomentDetailPageProps {
  familyId: string;
  momentId: string;
  /** The comment that the user has come to answer. */
  commentId?: string;
}

/** One published moment, with all its photos and all that the family says about it. */
export function MomentDetailPage({ familyId, momentId, commentId }: MomentDetailPageProps) {
  const route = useRoute();
  const [detail] = useState(() => new MomentDetail(route, familyId, momentId, commentId));
  const { status, moment } = useChanges(detail, () => detail.state);
  const [like] = useSingleRun(() => detail.like());
  useEffect(() => detail.open(), [detail]);

  const showMenu = () => {
    PageDetailStat.statMoreBtnClick();
    showOptionDialog(detail);
  };
  const share = () => {
    PageDetailStat.statShareBtnClick();
    showOptionDialog(detail);
  };

  return (
    <RouteAwareUserTrackWidget delegate={MomentDetailPageDelegate}>
      <div className={styles.page}>
        <NavHeader
          height={56}
          left={<BackButton onTap={() => route.close()} />}
          title={moment?.publishTime && <DayName time={moment.publishTime} />}
          right={detail.canEdit ? <MoreButton onTap={showMenu} /> : undefined}
        />
        <main className={styles.content}>
          <Content detail={detail} />
        </main>
        {status === 'shown' && (
          <DetailFooter
            hint={detail.answered ? `回复 ${detail.answered.userName ?? ''}` : '说点什么'}
            isLiked={detail.isLiked}
            onCommentClick={() => void detail.comment()}
            onLikeClick={() => void like()}
            onShareClick={share}
          />
        )}
      </div>
    </RouteAwareUserTrackWidget>
  );
}

function Content({ detail }: { detail: MomentDetail }) {
  switch (detail.state.status) {
    case 'opening':
      return null;
    case 'loading':
      return <VogLoadingWidget size={24} strokeWidth={4} />;
    case 'deleted':
      return (
        <ErrorTipWidget errorIcon="assets/images/item_delete.png" centerTips="这个记录已被删除" />
      );
    case 'foreign':
      return (
        <ErrorTipWidget
          errorIcon="assets/images/item_delete.png"
          centerTips="你不是这个家庭的成员，无法查看此记录"
        />
      );
    case 'failed':
      return <ErrorTipWidget showBtn onTap={() => void detail.load()} />;
    case 'shown':
      return <MomentDetailContent {...detail.state} />;
  }
}

const moreIcon = { asset: 'assets/three_dot.svg', package: 'jux_usercenter' };

function MoreButton({ onTap }: { onTap: () => void }) {
  return (
    <button type="button" className={styles.more} aria-label="更多" onClick={onTap}>
      <AssetIcon item={moreIcon} />
    </button>
  );
}
