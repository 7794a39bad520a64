import type { FamilyItem } from '../../family/family_item';
import { tellFamilyLeft } from '../../relatives/home/tell_family_left';
import { callServer } from '../../shell/network/call_server';
import { appRouter } from '../../shell/router/router';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showLoadingDialog } from '../../ui/dialog/loading_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { Toast } from '../../ui/toast/toast';
import styles from './clear_family.module.css';
import { MyBabyManagerStat } from './my_baby_manager_stat';

/** Lets the user remove a family with all that it has. */
export function showDeleteFamilyMenu(family: FamilyItem) {
  BottomSheetModal.showMenu([
    {
      title: '清空宝贝全部数据',
      icon: <AssetIcon item={{ asset: 'assets/delete.svg', package: 'vog_family' }} />,
      detail: <span className={styles.warning}>可删除宝贝在禾苗册的图片及视频</span>,
      callback: () => showDeleteFamilyConfirmDialog(family),
    },
  ]);
}

function showDeleteFamilyConfirmDialog(family: FamilyItem) {
  const confirm = () => {
    MyBabyManagerStat.clickInviteTypeBtn(family);
    void clearFamily(family.familyId ?? '');
  };
  showZQDialog({
    child: (
      <ConfirmDialog
        title="删除本家庭？"
        desc="确定要删除宝贝在禾苗册中的全部照片及视频？无法找回，请谨慎操作。"
        onClickConfirm={confirm}
      />
    ),
  });
}

async function clearFamily(familyId: string) {
  const dialog = showLoadingDialog('删除中');
  const query = { family_id: familyId };
  const { code } = await callServer('get', '/1/vog/family/remove', { query });
  dialog.close();
  if (code !== 0) {
    Toast.show('删除家庭失败');
    return;
  }
  // Pages below may show the family too.
  appRouter.popUntil('/');
  tellFamilyLeft(familyId, { opensAlbum: true });
}
