import { createRoot } from 'react-dom/client';
import './app.css';
import { openFramePort } from './platform/channels/host_port';
import { host } from './platform/channels/messenger';
import { MethodChannel } from './platform/channels/method_channel';
import { lifecycle } from './platform/lifecycle';
import { FirstPage } from './shell/first_page';
import { appNavigator } from './toolkit/navigator/app_navigator';
import { NavigatorView } from './toolkit/navigator/navigator_view';

const root = document.querySelector('#app');
if (!root) throw new Error('The page has no place for the app');

if (window.parent !== window) host.connect(openFramePort());
new MethodChannel('host').setMethodCallHandler((method) => {
  if (method === 'back') void appNavigator.back();
});
lifecycle.followPage();

appNavigator.openContainer({ id: 'first', name: 'first' }, { view: () => <FirstPage /> });
createRoot(root, { onCaughtError: reportError }).render(<NavigatorView navigator={appNavigator} />);
