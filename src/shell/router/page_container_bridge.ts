import type { ReactNode } from 'react';
import { MethodChannel } from '../../platform/channels/method_channel';
import type { ContainerPage } from '../../platform/host_api/phone_channel';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { getNativePage } from '../../toolkit/navigator/transitions';
import type { RouteParams } from './route_tree';

export type ContainerPageBuilder = (
  name: string,
  params: ContainerPage['params'],
  id: string,
) => ReactNode;

/** The containers of the host: it opens those with our pages, and we ask it for its own pages. */
class PageContainerBridge {
  readonly #channel = new MethodChannel('host');
  readonly #builders = new Map<string, ContainerPageBuilder>();

  registerPageBuilders(builders: Record<string, ContainerPageBuilder>) {
    for (const [name, builder] of Object.entries(builders)) this.#builders.set(name, builder);
  }

  openContainer({ id, name, params }: ContainerPage) {
    const build = this.#builders.get(name);
    if (!build) throw new Error(`No container page is called "${name}"`);
    appNavigator.openContainer(
      { id, name },
      { view: () => build(name, params, id), transition: getNativePage() },
    );
  }

  async openNativePage(url: string, params: RouteParams) {
    await this.#channel.invokeMethod('openPage', { url, params });
  }
}

export const pageContainerBridge = new PageContainerBridge();
