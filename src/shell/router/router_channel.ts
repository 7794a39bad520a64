import { afterFrame } from '../../platform/after_frame';
import { MethodChannel } from '../../platform/channels/method_channel';
import { isMap } from '../../toolkit/record';
import type { RouteParams } from './route_tree';
import { appRouter } from './router';

/** Opens pages by path for the host. */
class RouterChannel {
  readonly #channel = new MethodChannel('zq.flarn.io/router');

  constructor() {
    this.#channel.setMethodCallHandler((method, args) => {
      if (method === 'open_page') openPage(args);
    });
  }

  /** Tells the host that it can ask for pages from now on. */
  init() {
    void this.#channel.invokeMethod('channelReady');
  }
}

function openPage({ path, params }: { path: unknown; params: unknown }) {
  if (typeof path !== 'string' || !isTextMap(params)) {
    throw new TypeError('A page is opened by its path and a map of texts');
  }
  console.info(`open page: ${path}`);
  void afterFrame().then(() => {
    if (appRouter.match(path)) appRouter.push(`${path}?${appRouter.paramsStringify(params)}`);
  });
}

function isTextMap(value: unknown): value is RouteParams {
  return isMap(value) && Object.values(value).every((entry) => typeof entry === 'string');
}

export const routerChannel = new RouterChannel();
