import { MethodChannel } from './channels/method_channel';
import type { PermissionGroup } from './host_api/phone_channel';

const channel = new MethodChannel('host');

/** What the user allows the app to do on this phone. */
export const permissions = {
  getStatus: (group: PermissionGroup) => channel.invokeMethod('permission', { code: group }),

  /** Lets the phone ask the user, if it still does. Completes when they have answered. */
  request: (group: PermissionGroup) => channel.invokeMethod('requestPermission', { code: group }),

  /** Opens the app's page in the phone's settings. */
  openSettings: () => channel.invokeMethod('openSettings'),
};
