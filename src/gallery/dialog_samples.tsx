/*
 * Offers buttons that open the kit's dialogs, menus, toasts and permission requests without the
 * pages that normally use them. Each Actions block maps a label to what its button does. The
 * choices in the dialogs and menus only show a toast or close the dialog, so no record or account
 * is touched. Where a sample has to close its dialog itself, it keeps the object that showZQDialog
 * returns and calls close on it.
 */
import { BottomSheetModal } from '../ui/dialog/bottom_sheet_modal';
import { ConfirmDialog } from '../ui/dialog/confirm_dialog';
import { LoadingCoverDialog } from '../ui/dialog/loading_cover_dialog';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { SwiperDialog } from '../ui/dialog/swiper_dialog';
import { TopImageCenterInfoDialog } from '../ui/dialog/top_image_center_info_dialog';
import { TeskIcon, TeskIcons } from '../ui/icons/tesk_icon';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import { Toast } from '../ui/toast/toast';
import styles from './dialog_samples.module.css';
import { Actions, Samples } from './sample';

/**
 * The shared callback of the permission samples; it makes the outcome visible as a toast.
 */
const tell = (isGranted: boolean) => Toast.show(isGranted ? '已授权' : '未授权');

export function DialogSamples() {
  return (
    <>
      <Samples title="对话框">
        <Actions
          actions={{
            // Passes nothing but a description, so it shows how the dialog looks without a title
            // or a button text of its own. The next sample sets both.
            确认: () => showZQDialog({ child: <ConfirmDialog desc="确定删除这条记录吗？" /> }),
            带标题的确认: () =>
              showZQDialog({
                child: (
                  <ConfirmDialog
                    title="确定退出登录吗？"
                    desc="下次仍可使用此账号登录，宝贝的照片都还在。"
                    confirmText="退出"
                    onClickConfirm={() => Toast.show('已退出')}
                  />
                ),
              }),
            带图片的说明: showNotificationPrompt,
            图片引导: showGuide,
            // The cover gets no handler for closing, so a timer takes it away after two seconds.
            进度遮罩: () => {
              const cover = showZQDialog({ child: <LoadingCoverDialog /> });
              setTimeout(() => cover.close(), 2000);
            },
          }}
        />
      </Samples>
      <Samples title="菜单">
        <Actions
          actions={{
            两行: () =>
              BottomSheetModal.showMenu([
                { title: '编辑', callback: () => Toast.show('编辑') },
                { title: '删除', callback: () => Toast.show('删除') },
              ]),
            带说明: () =>
              BottomSheetModal.showMenu([
                {
                  title: '清空宝贝全部数据',
                  // Only names the choice; nothing is cleared.
                  callback: () => Toast.show('清空'),
                  icon: <TeskIcon item={TeskIcons.settings} />,
                  detail: <span className={styles.note}>可删除宝贝在禾苗册的图片及视频</span>,
                },
              ]),
          }}
        />
      </Samples>
      <Samples title="提示">
        <Actions
          actions={{
            // Without a gravity the toast stands in the middle; the samples below use 0 for the
            // bottom and 2 for the top.
            居中: () => Toast.show('复制成功'),
            // A longer text gets the longer duration, so that there is time to read it.
            很长: () =>
              Toast.show('邀请链接已复制到剪贴板，可粘贴分享给亲友', {
                duration: Toast.LENGTH_LONG,
              }),
            底部: () => Toast.show('保存成功', { gravity: 0 }),
            顶部: () => Toast.show('保存成功', { gravity: 2 }),
            系统提示: () => Toast.showNative('分享失败'),
          }}
        />
      </Samples>
      <Samples title="权限">
        <Actions
          actions={{
            相册: () => PermissionHelper.requestImagePermissionWithDialog(tell),
            // Differs from the sample above only in cancelConfirm, which adds a second question
            // when the user declines.
            相册并再次确认: () =>
              PermissionHelper.requestImagePermissionWithDialog(tell, { cancelConfirm: true }),
            通讯录: () => PermissionHelper.requestContactPermissionWithDialog(tell),
          }}
        />
      </Samples>
    </>
  );
}

function showNotificationPrompt() {
  // The handlers use dialog before its declaration is complete, which works because they run on a
  // click, after the assignment. Reading it while showZQDialog is still running would throw.
  const dialog = showZQDialog({
    child: (
      <TopImageCenterInfoDialog
        topImage="packages/scan_detect/assets/noti_permission_dialog_top.png"
        centerTitle="打开新消息通知"
        centerInfo="在手机设置中允许禾苗册通知，不错过宝贝的最新记录~！"
        leftBtn="稍后"
        rightBtn="去打开"
        onLeftBtnClick={() => dialog.close()}
        onRightBtnClick={() => dialog.close()}
      />
    ),
  });
}

/**
 * Shows three pictures, whose paths come from their names: "first" becomes
 * "packages/vog_family/assets/invited_guide_first.png". Closing and confirming both just close the
 * dialog.
 */
function showGuide() {
  const dialog = showZQDialog({
    child: (
      <SwiperDialog
        title="受邀加入其他家庭？"
        actionText="确定"
        swiperImageList={['first', 'second', 'third'].map(
          (name) => `packages/vog_family/assets/invited_guide_${name}.png`,
        )}
        closeCallback={() => dialog.close()}
        actionCallback={() => dialog.close()}
      />
    ),
  });
}
