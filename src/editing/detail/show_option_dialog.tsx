import { ShareScene } from '../../platform/host_api/share_channel';
import { untilBack } from '../../shell/plugins/share_to_weixin';
import { deleteMoment } from '../../timeline/card/delete_moment';
import { editMoment } from '../../timeline/card/edit_moment';
import { MomentHandler } from '../../timeline/card/moment_handler';
import type { Route } from '../../toolkit/navigator/route';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import type { MomentDetail } from './moment_detail';
import { OptionDialog, type OptionDialogItem } from './option_dialog';
import { PageDetailStat } from './page_detail_stat';

/** Offers what the user may do with the moment. */
export function showOptionDialog(detail: MomentDetail) {
  showZQDialog({
    builder: (sheet) => (
      <OptionDialog
        items={[...getShareItems(detail), ...(detail.canEdit ? getEditItems(detail, sheet) : [])]}
      />
    ),
  });
}

function getShareItems(detail: MomentDetail): OptionDialogItem[] {
  const share = async (shareScene: ShareScene) => {
    const { family, moment } = detail.state;
    if (!moment) return;
    await untilBack(MomentHandler.shareMoment(family, moment, { shareScene }));
  };
  return [
    {
      text: '分享好友',
      icon: 'assets/wechat.png',
      onTap() {
        PageDetailStat.statWeChatBtnClick();
        return share(ShareScene.WECHAT_FRIEND);
      },
    },
    {
      text: '分享朋友圈',
      icon: 'assets/wechatGroup.png',
      onTap() {
        PageDetailStat.statTimelineBtnClick();
        return share(ShareScene.WECHAT_TIMELINE);
      },
    },
  ];
}

function getEditItems(detail: MomentDetail, sheet: Route): OptionDialogItem[] {
  return [
    {
      text: '删除',
      icon: 'assets/delete.png',
      onTap() {
        PageDetailStat.statDeleteBtnClick();
        sheet.close();
        const { moment } = detail.state;
        if (moment) deleteMoment(moment);
      },
    },
    {
      text: '编辑',
      icon: 'assets/edit.png',
      async onTap() {
        PageDetailStat.statEditBtnClick();
        const { family, moment } = detail.state;
        if (family && moment) await editMoment(moment, family, () => sheet.close());
      },
    },
  ];
}
