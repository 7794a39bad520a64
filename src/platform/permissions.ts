import { MethodChannel } from './channels/method_channel';

/** What the user may allow, by the codes of the phone's permission service. */
export const PermissionGroup = {
  contacts: 2,
  /** The album of an iPhone. */
  photos: 9,
  /** The album of an Android phone. */
  storage: 14,
  notification: 16,
} as const;
export type PermissionGroup = (typeof PermissionGroup)[keyof typeof PermissionGroup];

export const PermissionStatus = {
  /** On an iPhone for good. */
  denied: 0,
  granted: 1,
  /** The user can't change it. */
  restricted: 2,
  /** The user has not been asked yet. */
  unknown: 3,
  /** Denied for good. */
  neverAskAgain: 4,
} as const;
export type PermissionStatus = (typeof PermissionStatus)[keyof typeof PermissionStatus];

const channel = new MethodChannel('host');

/** What the user allows the app to do on this phone. */
export const permissions = {
  getStatus: (group: PermissionGroup) =>
    channel.invokeMethod<PermissionStatus>('permission', { code: group }),

  /** Lets the phone ask the user, if it still does. Completes when they have answered. */
  request: (group: PermissionGroup) =>
    channel.invokeMethod<PermissionStatus>('requestPermission', { code: group }),

  /** Opens the app's page in the phone's settings. */
  openSettings: () => channel.invokeMethod<null>('openSettings'),
};
