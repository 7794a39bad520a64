/*
 * Registers the pages of the packages with the shared router, ties the host's lifecycle to the
 * event bus, and renders the navigator. The router and the navigator are module-level objects, so
 * what they hold exists outside the React tree. Registration comes before the first render.
 */
import { createRoot } from 'react-dom/client';
import { AppHook as ArticlesHook } from './articles/app_hook';
import { AppHook as BackupHook } from './backup/app_hook';
import { AppHook as EditingHook } from './editing/app_hook';
import { AppHook as GalleryHook } from './gallery/app_hook';
import { AppHook as InteractionsHook } from './interactions/app_hook';
import { AppHook as LoginHook } from './login/app_hook';
import { device } from './platform/device';
import { lifecycle } from './platform/lifecycle';
import { systemBars } from './platform/system_bars';
import { AppHook as RelativesHook } from './relatives/app_hook';
import { Routes } from './routes';
import { AppHook as ScanHook } from './scan/app_hook';
import { eventBus } from './shell/events/event_bus';
import { JuxStartUpProcess } from './shell/jux_start_up_process';
import { appRouter } from './shell/router/router';
import { routerChannel } from './shell/router/router_channel';
import { AppHook as TestPageHook } from './shell/test_page/app_hook';
import { TabPage } from './tab_page';
import { appNavigator } from './toolkit/navigator/app_navigator';
import { NavigatorView } from './toolkit/navigator/navigator_view';
import { TeskTheme } from './ui/theme/tesk_theme';
import { AppHook as UserCentreHook } from './user_centre/app_hook';

/** The packages with pages, in the order in which they register them. */
const hooks = [
  TestPageHook,
  LoginHook,
  RelativesHook,
  InteractionsHook,
  ScanHook,
  BackupHook,
  UserCentreHook,
  EditingHook,
  ArticlesHook,
  GalleryHook,
];

/** Puts the app together and shows what the host opens. */
export function startApp(element: Element) {
  // On Android the bars get their style before the event goes out, so listeners to 'resumed' run
  // after that request.
  lifecycle.subscribe((state) => {
    if (state === 'resumed' && device.isAndroid) systemBars.setStyle('dark');
    eventBus.emit('AppLifecycleStateEvent', { state });
  });

  // Nothing is awaited here: a hook has to define its pages synchronously for them to be known at
  // the first render. Loading their code can wait, as the articles do.
  for (const Hook of hooks) new Hook().onConfigureRoutes(appRouter);
  Routes.onConfigureRoutes(appRouter);
  // Created for what its constructor sets in motion; the instance isn't kept.
  new JuxStartUpProcess();
  appRouter.defineContainerRoute({
    '/flarn/flarnFragment': (_name, params) => {
      console.info(params);
      // Runs when the container's page is built, not at the start of the app, and before TabPage
      // is rendered.
      routerChannel.init();
      return <TabPage />;
    },
  });

  // Errors that a boundary catches also go to the browser's global error reporting instead of
  // ending in the console alone.
  createRoot(element, { onCaughtError: reportError }).render(<MyApp />);
}

function MyApp() {
  return (
    <TeskTheme brightness="light">
      <NavigatorView navigator={appNavigator} />
    </TeskTheme>
  );
}
