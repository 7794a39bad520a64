import { ChangeNotifier } from '../../platform/change_notifier';
import { Overlay } from './overlay';
import { type Container, Route, type RouteSettings } from './route';

/** What has happened to a route, told once the stack has changed. */
export interface RouteChange {
  /** "pop" is the top route leaving, "remove" a covered one. */
  readonly type: 'push' | 'pop' | 'remove' | 'replace';
  readonly route: Route;
  /** The route right below in the same container, or with "replace" the one that made way. */
  readonly previous: Route | undefined;
  /** Set where the route is the first of its container, or was the last. */
  readonly container?: 'opened' | 'closed';
}

/**
 * The pages, dialogs and sheets of all containers, in one stack: the container of the top route is
 * the one on stage, and a container goes with its last route.
 */
export class Navigator extends ChangeNotifier<void> {
  readonly changes = new ChangeNotifier<RouteChange>();
  readonly overlay = new Overlay();
  readonly #stack: Route[] = [];
  readonly #asked = new Set<Route>();
  readonly #untold: RouteChange[] = [];
  #layers: readonly Route[] = [];

  get top() {
    return this.#stack.at(-1);
  }

  /** The stack, and between its routes those that have left it but can still be seen. */
  get layers() {
    return this.#layers;
  }

  /** Whether the route is out of sight. */
  isOffstage(route: Route) {
    const above = this.#layers.slice(this.#layers.indexOf(route) + 1);
    return above.some((other) => other.isOpaque && other.hasEntered && other.phase !== 'leaving');
  }

  /** Whether the route's container holds more than one route. */
  canPop({ container }: Route) {
    return this.#stack.filter((route) => route.container === container).length > 1;
  }

  /** Opens a container with its first page. */
  openContainer(container: Container, firstPage: Omit<RouteSettings, 'name'>): Route {
    const route = this.#add({ ...firstPage, name: '/' }, container);
    this.#tell({ type: 'push', route, previous: undefined, container: 'opened' });
    return route;
  }

  /** Closes a container with all that it holds. */
  closeContainer(id: string) {
    this.#closeAll(this.#stack.filter(({ container }) => container.id === id));
  }

  push<Result>(settings: RouteSettings<Result>): Route<Result> {
    const previous = this.#getTop();
    const route = this.#add(settings, previous.container);
    this.#tell({ type: 'push', route, previous });
    return route;
  }

  /** Opens a route in place of the top one. */
  replace<Result>(settings: RouteSettings<Result>): Route<Result> {
    const previous = this.#getTop();
    const route = this.#add(settings, previous.container);
    this.#take(previous);
    this.#tell({ type: 'replace', route, previous });
    return route;
  }

  /** Opens a route and removes those below it, down to the nearest page of that name or all. */
  pushAndRemoveUntil<Result>(settings: RouteSettings<Result>, name?: string): Route<Result> {
    const previous = this.#getTop();
    const removed = this.#getRoutesAbove(name);
    const route = this.#add(settings, previous.container);
    const push = { type: 'push', route, previous } as const;
    this.#tell(push, ...removed.toReversed().map((other) => this.#take(other)));
    return route;
  }

  /** Closes all above the nearest page of that name; without one, all above the first page. */
  popUntil(name: string) {
    const [firstPage] = this.#getPages(this.#getTop().container);
    this.#closeAll(this.#getRoutesAbove(name).filter((route) => route !== firstPage));
  }

  /** The back key, the edge swipe and a tap on the barrier: closes the top route if its guards agree. */
  async back({ mayExit = true } = {}) {
    const route = this.top;
    if (!route || this.#asked.has(route)) return;
    this.#asked.add(route);
    try {
      for (const guard of route.guards.toReversed()) if (!(await guard(mayExit))) return;
    } finally {
      this.#asked.delete(route);
    }
    route.close();
  }

  /** For the view: a route has come in, or has gone out. */
  endTransition(route: Route) {
    if (route.phase === 'leaving') this.#layers = this.#layers.filter((layer) => layer !== route);
    else route.hasEntered = true;
    this.#refresh();
  }

  #getTop() {
    if (!this.top) throw new Error('No page container is open');
    return this.top;
  }

  /** The routes of a container without its dialogs and sheets. */
  #getPages(container: Container) {
    return this.#stack.filter((route) => route.container === container && route.name !== undefined);
  }

  /** The routes above the nearest page of that name in the container on stage; all without one. */
  #getRoutesAbove(name: string | undefined) {
    const { container } = this.#getTop();
    const routes = this.#stack.filter((route) => route.container === container);
    const isPage = (route: Route) => name !== undefined && route.name === name;
    return routes.slice(routes.findLastIndex(isPage) + 1);
  }

  #add<Result>(settings: RouteSettings<Result>, container: Container): Route<Result> {
    const route = new Route(settings, container, (route, result) => this.#close(route, result));
    route.hasEntered = !this.top;
    this.#stack.push(route);
    this.#layers = [...this.#layers, route];
    return route;
  }

  #close(route: Route, result: unknown) {
    const isFirstContainer = route.container === this.#stack[0]?.container;
    const [firstPage, secondPage] = this.#getPages(route.container);
    const isLastPage = route === firstPage && !secondPage;
    if (!route.isOpen || (isFirstContainer && isLastPage)) return;
    // The container goes with its last page, and so do the dialogs above that.
    const left = this.#stack.filter(({ container }) => isLastPage && container === route.container);
    const dialogs = left.filter((other) => other !== route).toReversed();
    this.#tell(...dialogs.map((dialog) => this.#take(dialog)), this.#take(route, result));
  }

  /** Closes from the top down. What was out of sight doesn't come back to move out. */
  #closeAll(routes: Route[]) {
    const hidden = routes.filter((route) => this.isOffstage(route));
    const changes = routes.toReversed().map((route) => this.#take(route));
    for (const route of hidden) route.phase = 'gone';
    this.#tell(...changes);
  }

  /** Takes a route off the stack. Only the top one moves out, a covered one is just gone. */
  #take(route: Route, result?: unknown): RouteChange {
    const isTop = route === this.top;
    const index = this.#stack.indexOf(route);
    const below = this.#stack[index - 1];
    const previous = below?.container === route.container ? below : undefined;
    this.#stack.splice(index, 1);
    route.leave(isTop && route.settings.transition ? 'leaving' : 'gone', result);
    const isLast = !this.#stack.some(({ container }) => container === route.container);
    return {
      type: isTop ? 'pop' : 'remove',
      route,
      previous,
      ...(isLast && { container: 'closed' }),
    };
  }

  /** A listener may navigate: all hear of that after what they are just being told. */
  #tell(...changes: RouteChange[]) {
    this.#refresh();
    const isTelling = this.#untold.length > 0;
    this.#untold.push(...changes);
    if (isTelling) return;
    for (let [change] = this.#untold; change; [change] = this.#untold) {
      this.changes.notify(change);
      this.#untold.shift();
    }
  }

  /** Drops the layers that are gone, but not while an opaque route is still coming in above them. */
  #refresh() {
    const entering = this.#layers.findLastIndex(
      (layer) => layer.isOpen && layer.isOpaque && !layer.hasEntered,
    );
    this.#layers = this.#layers.filter(
      (layer, index) => layer.phase !== 'gone' || index < entering,
    );
    this.notify();
  }
}
