import { FamilyModel } from '../../family/family_model';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { callServer } from '../../shell/network/call_server';
import { appManager } from '../../shell/plugins/app_manager';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { Toast } from '../../ui/toast/toast';

/** Leaves the user as new as somebody who has just registered. */
export async function deleteFamilyAndExit() {
  try {
    const family = await FamilyModel.getMyCreatedFamily();
    const query = { family_id: family?.familyId };
    const { code } = await callServer('get', '/1/vog/family/remove', { query });
    if (code !== 0) throw new Error(`The server has removed no family: ${code}`);
    momentNotifier.onCleanCache();
    await zqAccountPlugin.logout(() => false);
  } catch (error) {
    console.info(error);
    Toast.show('操作失败');
    return;
  }
  await appManager.exit();
}
