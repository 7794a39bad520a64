import { momentNotifier } from '../../moments/engine/moment_notifier';
import { eventBus } from '../../shell/events/event_bus';
import { LoginNotify } from '../../shell/network/login_notify';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';

/** Tells the server as long as it knows the account. The album then leads to the welcome page. */
export async function logOut() {
  await LoginNotify.notify2ServiceLogout();
  await zqAccountPlugin.logout(() => false);
  eventBus.emit('usercenter_event_logout');
  momentNotifier.onCleanCache();
}
