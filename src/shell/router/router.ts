import type { ComponentType, ReactNode } from 'react';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { Route, RouteSettings, Transition } from '../../toolkit/navigator/route';
import {
  androidPage,
  fade,
  getNativePage,
  iosPage,
  slideFromBelow,
  slideFromLeft,
  slideFromRight,
} from '../../toolkit/navigator/transitions';
import type { AppPages, PageParams } from './app_pages';
import { type LoadPage, openLatePage, type PageErrorProps } from './late_page';
import { type ContainerPageBuilder, pageContainerBridge } from './page_container_bridge';
import { type RouteParams, RouteTree } from './route_tree';
import { type StatusbarConfig, statusbarController } from './statusbar_controller';

/** Builds a page, once for each time it is opened and later if its code is still to be loaded. */
interface PageHandler {
  readonly type?: 'route';
  handlerFunc(context: Route, params: RouteParams): ReactNode;
}

/** Does something and shows nothing. */
interface ActionHandler {
  readonly type: 'function';
  handlerFunc(context: Route | undefined, params: RouteParams): void;
}

export type Handler = PageHandler | ActionHandler;

/** How a page comes in: like a page of the phone at hand, of a certain one, or in its own way. */
export type TransitionType =
  | 'native'
  | 'nativeModal'
  | 'inFromLeft'
  | 'inFromRight'
  | 'fadeIn'
  | 'custom'
  | 'material'
  | 'materialFullScreenDialog'
  | 'cupertino'
  | 'cupertinoFullScreenDialog';

interface AppRoute {
  readonly routePath: string;
  readonly handler: Handler;
  readonly transitionType?: TransitionType;
}

/** The motion of the type "custom". */
type Motion = Omit<Transition, 'duration'>;

interface MatchOptions {
  /** In place of the one that the route was registered with. */
  readonly transitionType?: TransitionType;
  readonly transitionsBuilder?: Motion;
  /** Milliseconds. The phones' own pages and full-screen dialogs keep theirs. */
  readonly transitionDuration?: number;
}

interface NavigateOptions {
  /** The route that asks, for handlers that show nothing. */
  readonly context?: Route;
  /** Opens the page in place of the top one. */
  readonly replace?: boolean;
  /** Removes all pages below the new one. */
  readonly clearStack?: boolean;
  /** Removes the pages below the new one, down to the nearest of this name. */
  readonly removeUtil?: string;
  readonly transition?: TransitionType;
  readonly transitionBuilder?: Motion;
  readonly transitionDuration?: number;
}

class RouteMatch {
  constructor(
    readonly matchType: 'visual' | 'nonVisual' | 'noMatch',
    readonly route?: RouteSettings,
    readonly errorMessage = 'Unable to match route. Please check the logs.',
  ) {}
}

export class RouteNotFoundException extends Error {
  constructor(readonly path: string) {
    super(`No registered route was found to handle '${path}'.`);
  }

  override toString() {
    return `No registered route was found to handle '${this.path}'`;
  }
}

/**
 * Opens pages by path: those under "/flarn" are ours and open in the container on stage, all others
 * are the host's.
 */
export class Router {
  readonly #tree = new RouteTree<AppRoute>();
  /** Serves the paths that nobody has registered. */
  notFoundHandler: Handler | undefined;
  /** Stands for a page whose code can't be loaded. */
  pageErrorView: ComponentType<PageErrorProps> = () => null;

  define(
    routePath: string,
    options: {
      handler: Handler;
      /** Without one the page slides up from below. */
      transitionType?: TransitionType;
      statusbarConfig?: StatusbarConfig;
    },
  ) {
    const { statusbarConfig, ...route } = options;
    const path = addPrefix(routePath);
    this.#tree.addRoute({ routePath: path, ...route });
    statusbarController.addRouteConfig(path, statusbarConfig);
    if (path === '/flarn/') statusbarController.addRouteConfig('/', statusbarConfig);
  }

  /** Registers pages by their paths. The code of each is loaded when the page opens. */
  definePages<Path extends string>(
    transitionType: TransitionType,
    pages: { [One in Path]: LoadPage<PageParams<One>> },
  ) {
    for (const [routePath, load] of Object.entries(pages) as [string, LoadPage][]) {
      const handler: Handler = {
        handlerFunc: (_route, params) => openLatePage(load, params, this.pageErrorView),
      };
      this.define(routePath, { handler, transitionType });
    }
  }

  /** Registers the pages that the host opens containers with. */
  defineContainerRoute(builders: Record<string, ContainerPageBuilder>) {
    pageContainerBridge.registerPageBuilders(builders);
  }

  push(url: string) {
    const { path, params } = this.parseRoute(url);
    if (!path) return;
    if (!path.startsWith('/flarn')) {
      void pageContainerBridge.openNativePage(path, params);
      return;
    }
    this.navigateTo(url).catch((error) => {
      if (!(error instanceof RouteNotFoundException)) throw error;
    });
  }

  pushWithParams<Path extends keyof AppPages>(path: Path, params: AppPages[Path]) {
    this.push(`${path}?${this.paramsStringify(params)}`);
  }

  paramsStringify(params: Readonly<Record<string, string | undefined>>) {
    return Object.entries(params)
      .filter((entry): entry is [string, string] => entry[1] !== undefined)
      .map(([key, value]) => `${key}=${encodeURIComponent(value.replace(brokenCharacter, '�'))}`)
      .join('&');
  }

  /** The path of a URL and its parameters. Without a path, it can't be read. */
  parseRoute(url: string): { path: string; params: RouteParams } {
    const [, path = '', query = ''] =
      /^(?:[^:/?#]+:)?(?:\/\/[^/?#]*)?([^?#]*)\??([^#]*)/.exec(url) ?? [];
    try {
      return { path, params: RouteTree.parseQueryString(query) };
    } catch (error) {
      console.info(`_parseRoute e: ${error}`);
      return { path: '', params: {} };
    }
  }

  /** Completes with what the page is closed with. */
  async navigateTo(path: string, options: NavigateOptions = {}): Promise<unknown> {
    const { matchType, route } = this.matchRoute(options.context, path, {
      transitionType: options.transition,
      transitionsBuilder: options.transitionBuilder,
      transitionDuration: options.transitionDuration,
    });
    if (matchType === 'nonVisual') return 'Non visual route type.';
    if (!route) {
      const error = new RouteNotFoundException(path);
      console.info(error.message);
      throw error;
    }
    if (!isContainerOpen()) return;
    const { replace, clearStack, removeUtil } = options;
    if (clearStack) return appNavigator.pushAndRemoveUntil(route).result;
    if (removeUtil !== undefined) return appNavigator.pushAndRemoveUntil(route, removeUtil).result;
    return (replace ? appNavigator.replace(route) : appNavigator.push(route)).result;
  }

  /** The page of a path, ready to be pushed. A handler that shows none does its work at once. */
  matchRoute(context: Route | undefined, path: string, options: MatchOptions = {}): RouteMatch {
    const match = this.match(path);
    const handler = match?.route.handler ?? this.notFoundHandler;
    if (!handler) return new RouteMatch('noMatch', undefined, 'No matching route was found');
    const params = match?.parameters ?? {};
    if (handler.type === 'function') {
      handler.handlerFunc(context, params);
      return new RouteMatch('nonVisual');
    }
    const registeredType = match ? match.route.transitionType : 'native';
    return new RouteMatch('visual', {
      name: path,
      view: (route) => handler.handlerFunc(route, params),
      transition: getTransition(options.transitionType ?? registeredType, options),
    });
  }

  /** The page of a path, for a navigator that makes its pages by name. */
  readonly generator = ({ name }: { name: string }) => this.matchRoute(undefined, name).route;

  /** The route that serves a path. */
  match(path: string) {
    return this.#tree.matchRoute(path);
  }

  /** Closes what lies on top, be it a page, a dialog or a sheet. */
  pop() {
    if (isContainerOpen()) appNavigator.top?.close();
  }

  /** Closes all above the nearest page of that name. "/" is the first page of the container. */
  popUntil(name: string) {
    if (isContainerOpen()) appNavigator.popUntil(name);
  }
}

/** Half of one that needs two units, as a text that was cut can end. It can't be encoded. */
const brokenCharacter = /\p{Surrogate}/gu;

function addPrefix(path: string) {
  if (path.startsWith('/flarn/')) return path;
  return path.startsWith('/') ? `/flarn${path}` : `/flarn/${path}`;
}

function isContainerOpen() {
  if (!appNavigator.top) console.info('No page container is open');
  return appNavigator.top !== undefined;
}

function getTransition(
  type: TransitionType | undefined,
  { transitionsBuilder = slideFromBelow, transitionDuration: duration = 250 }: MatchOptions,
): Transition {
  switch (type) {
    case 'native':
      return getNativePage();
    case 'material':
      return androidPage;
    case 'cupertino':
      return iosPage;
    case 'nativeModal':
    case 'materialFullScreenDialog':
    case 'cupertinoFullScreenDialog':
      return slideFromBelow;
    case 'fadeIn':
      return { ...fade, duration };
    case 'inFromLeft':
      return { ...slideFromLeft, duration };
    case 'inFromRight':
      return { ...slideFromRight, duration };
    case 'custom':
      return { ...transitionsBuilder, duration };
    default:
      return { ...slideFromBelow, duration };
  }
}

export const appRouter = new Router();
