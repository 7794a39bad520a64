import { useEffect } from 'react';
import { afterFrame } from '../platform/after_frame';
import { appManager } from '../shell/plugins/app_manager';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import type { Route } from '../toolkit/navigator/route';
import { useBackGuard } from '../toolkit/navigator/use_back_guard';
import { useRoute } from '../toolkit/navigator/use_route';
import type { PageController } from '../toolkit/page_controller';
import { useChanges } from '../toolkit/use_changes';
import { useSingleRun } from '../toolkit/use_single_run';
import { ErrorPage } from '../ui/page_states/error_page';
import { Loading } from '../ui/page_states/loading';
import { startProcess } from './start_process';

/** The album's home. What comes before the album lies above it. */
export function MainPage({ pageController }: { pageController: PageController }) {
  const route = useRoute();
  useBackGuard((mayExit) => mayExit && appManager.moveAppToBackground(route));
  useEffect(() => startProcess.join(route), [route]);
  const album = useChanges(startProcess, () => startProcess.album);
  const hasFailed = useChanges(startProcess, () => startProcess.hasFailed);
  const [openAlbum, isOpening] = useSingleRun(() => startProcess.openAlbum());
  const gate = useChanges(startProcess, () => startProcess.getGate(route));

  const isCovered = useChanges(appNavigator, () => appNavigator.isOffstage(route));
  useEffect(() => {
    // Its own code loads while the user reads the terms.
    if (isCovered) void afterFrame().then(() => import('./main_page_state'));
  }, [isCovered]);

  useEffect(() => {
    if (!gate) return;
    let page: Route;
    const open = () => {
      page = appNavigator.pushAndRemoveUntil(gate, '/');
      void page.result.then(() => {
        // It can be left while its code is missing, but nobody gets past it to the home page.
        const isNeeded = startProcess.getGate(route) === gate && appNavigator.top === route;
        if (isNeeded) open();
      });
    };
    open();
    return () => page.close();
  }, [gate, route]);

  if (album) return album.build(pageController);
  return hasFailed && (isOpening ? <Loading /> : <ErrorPage retryTap={openAlbum} />);
}
