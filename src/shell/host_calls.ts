/*
 * Registers one handler on the "host" channel that sorts the host's calls by method name. Opening
 * and closing a container return the outcome to the host, while "back" is started without its
 * result being passed on.
 */
import { MethodChannel } from '../platform/channels/method_channel';
import { device } from '../platform/device';
import type { PlatformTraits } from '../platform/host_api/phone_channel';
import { lifecycle } from '../platform/lifecycle';
import { network } from '../platform/network';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { pageContainerBridge } from './router/page_container_bridge';

/** Does what the host asks of the app as a whole. */
export function takeHostCalls() {
  new MethodChannel('host').setMethodCallHandler((method, args) => {
    switch (method) {
      case 'platform':
        return changePlatform(args);
      case 'openContainer':
        return pageContainerBridge.openContainer(args);
      case 'closeContainer':
        return appNavigator.closeContainer(args.id);
      case 'back':
        void appNavigator.back();
    }
  });
}

function changePlatform({
  safeArea,
  lifecycle: state,
  network: connection,
  ...traits
}: Partial<PlatformTraits>) {
  // The host may send just some of the traits. Safe area, network and lifecycle are taken out
  // first, so the device gets only the rest. The lifecycle comes last, when the other values are
  // already in place.
  device.change(traits);
  if (safeArea) {
    const { style } = document.documentElement;
    style.setProperty('--safe-top', `${safeArea.top}px`);
    style.setProperty('--safe-bottom', `${safeArea.bottom}px`);
  }
  if (connection) network.change(connection);
  if (state) lifecycle.change(state);
}
