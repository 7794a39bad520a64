/*
 * Gives the router the tab page at '/', a view for pages that fail, and a fallback that logs an
 * unknown route and returns null.
 */
import { PageError } from './page_error';
import type { Router } from './shell/router/router';
import { TabPage } from './tab_page';

/** The shell's own pages. */
export const Routes = {
  onConfigureRoutes(router: Router) {
    router.notFoundHandler = {
      handlerFunc() {
        console.info('ROUTE WAS NOT FOUND !!!');
        return null;
      },
    };
    router.pageErrorView = PageError;
    router.define('/', { handler: { handlerFunc: () => <TabPage /> } });
  },
};
