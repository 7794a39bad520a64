import { MethodChannel } from '../platform/channels/method_channel';
import { type DeviceTraits, device } from '../platform/device';
import { type LifecycleState, lifecycle } from '../platform/lifecycle';
import { type NetworkState, network } from '../platform/network';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { type ContainerPage, pageContainerBridge } from './router/page_container_bridge';

/** What a host tells that the page can't find out by itself, at the start and when it changes. */
interface Platform extends Partial<DeviceTraits> {
  readonly safeArea?: { readonly top: number; readonly bottom: number };
  readonly lifecycle?: LifecycleState;
  readonly network?: NetworkState;
}

/** Does what the host asks of the app as a whole. */
export function takeHostCalls() {
  new MethodChannel('host').setMethodCallHandler((method, args) => {
    switch (method) {
      case 'platform':
        return changePlatform(args as Platform);
      case 'openContainer':
        return pageContainerBridge.openContainer(args as ContainerPage);
      case 'closeContainer':
        return appNavigator.closeContainer((args as ContainerPage).id);
      case 'back':
        void appNavigator.back();
    }
  });
}

function changePlatform({ safeArea, lifecycle: state, network: connection, ...traits }: Platform) {
  device.change(traits);
  if (safeArea) {
    const { style } = document.documentElement;
    style.setProperty('--safe-top', `${safeArea.top}px`);
    style.setProperty('--safe-bottom', `${safeArea.bottom}px`);
  }
  if (connection) network.change(connection);
  if (state) lifecycle.change(state);
}
