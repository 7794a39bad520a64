import type { FamilyItem } from '../../family/family_item';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import type { UserTrackParams } from '../../telemetry/user_track';

/** Go out with each event, and tell of the moment whose page has set them last. */
const publicParams: UserTrackParams = {};

export const MomentDetailPageDelegate = {
  spmBPoint: 'modetail',
  pageName: 'page_modetail',
  params: publicParams,
};

const spmDetail = createUserTrack(MomentDetailPageDelegate, publicParams);

/** How the page of a moment is used. */
export const PageDetailStat = {
  updatePublicParams(familyId: string, momentId: string, family?: FamilyItem) {
    Object.assign(publicParams, {
      mo_id: momentId,
      familyid: familyId,
      kinship: family?.statRoleType ?? '',
      ev_ct: 'album',
    });
  },

  statReplyClick: () => report('replay_click', 'cmt', 'replay'),
  statInputClick: () => report('cmt_input_click', 'toolbar', 'cmt'),
  statLikeBtnClick: (wasLiked: boolean) =>
    report('like_btn_click', 'toolbar', 'like', { type: wasLiked ? '1' : '0' }),
  statShareBtnClick: () => report('share_click', 'toolbar', 'share'),
  statMoreBtnClick: () => report('more_click', 'more', 'more'),
  statWeChatBtnClick: () => report('wechat_click', 'more', 'wechat'),
  statTimelineBtnClick: () => report('wxfriend_click', 'more', 'wx_zone'),
  statDeleteBtnClick: () => report('delete_click', 'more', 'delete'),
  statEditBtnClick: () => report('edit_click', 'more', 'edit'),
};

function report(name: string, spmc: string, spmd: string, params?: UserTrackParams) {
  void spmDetail.click(name, params, { spmc, spmd });
}
