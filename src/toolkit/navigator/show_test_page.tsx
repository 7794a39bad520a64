import { onTestFinished } from 'vitest';
import { render } from 'vitest-browser-react';
import { appNavigator } from './app_navigator';
import { NavigatorView } from './navigator_view';
import type { RouteSettings } from './route';

/** Shows a view as the first page of the app, until the running test ends. */
export async function showTestPage(view: RouteSettings['view']) {
  const page = appNavigator.openContainer({ id: 'test', name: 'test' }, { view });
  onTestFinished(() => appNavigator.closeContainer('test'));
  const screen = await render(<NavigatorView navigator={appNavigator} />);
  return { ...screen, page };
}
