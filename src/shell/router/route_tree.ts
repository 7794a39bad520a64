/** What a page gets from its path: the ":name" parts and the query. */
export type RouteParams = Record<string, string>;

interface RouteTreeNode<Route> {
  /** One part of a path, a parameter if it begins with ":". */
  readonly part: string;
  readonly routes: Route[];
  readonly nodes: RouteTreeNode<Route>[];
}

/**
 * Routes by the parts of their paths. A path is served by routes with as many parts; where several
 * would do, the part that was registered first decides, be it a parameter or not.
 */
export class RouteTree<Route extends { readonly routePath: string }> {
  readonly #root: RouteTreeNode<Route> = { part: '', routes: [], nodes: [] };

  addRoute(route: Route) {
    let node = this.#root;
    for (const part of split(route.routePath)) {
      let next = node.nodes.find((child) => child.part === part);
      if (!next) {
        next = { part, routes: [], nodes: [] };
        node.nodes.push(next);
      }
      node = next;
    }
    if (route.routePath === '/' && node.routes.length > 0) {
      throw new Error('Default route was already defined');
    }
    node.routes.push(route);
  }

  matchRoute(path: string): { route: Route; parameters: RouteParams } | undefined {
    let matches = [{ node: this.#root, parameters: {} as RouteParams }];
    for (const component of split(path)) {
      const [part = '', query = ''] = component.split('?');
      const queryParameters = RouteTree.parseQueryString(query);
      matches = matches.flatMap(({ node, parameters }) =>
        node.nodes
          .filter((child) => child.part === part || child.part.startsWith(':'))
          .map((child) => {
            const own = child.part.startsWith(':') ? { [child.part.slice(1)]: part } : {};
            return { node: child, parameters: { ...parameters, ...own, ...queryParameters } };
          }),
      );
    }
    const [match] = matches;
    const route = match?.node.routes[0];
    return route && { route, parameters: match.parameters };
  }

  /** Fails for an escape sequence that makes no text. */
  static parseQueryString(query: string): RouteParams {
    const pairs = query.replace(/^\?/, '').matchAll(/([^&=]+)=?([^&]*)/g);
    return Object.fromEntries(Array.from(pairs, ([, key, value]) => [decode(key), decode(value)]));
  }
}

function split(path: string) {
  return path === '/' ? [path] : path.replace(/^\//, '').split('/');
}

function decode(text = '') {
  return decodeURIComponent(text.replaceAll('+', ' '));
}
