import { MethodChannel } from '../../platform/channels/method_channel';
import { device } from '../../platform/device';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route } from '../../toolkit/navigator/route';

class AppManager {
  readonly #channel = new MethodChannel('zq.flarn.io/app_manager');
  readonly #host = new MethodChannel('host');

  /**
   * Guards the way back from the app's first page: on Android the app goes to the background and
   * stays alive. True lets the user leave the page.
   */
  async moveAppToBackground(route: Route) {
    if (!device.isAndroid || appNavigator.canPop(route)) return true;
    try {
      await this.#channel.invokeMethod('moveToBackground');
      return false;
    } catch (error) {
      console.info(`moveAppToBackground fail, ${(error as Error).message}`);
      return true;
    }
  }

  /** Ends the app at once. */
  async exit() {
    await this.#host.invokeMethod('exit');
  }
}

export const appManager = new AppManager();
