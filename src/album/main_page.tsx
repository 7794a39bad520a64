import { useEffect } from 'react';
import { appManager } from '../shell/plugins/app_manager';
import { appRouter } from '../shell/router/router';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { useBackGuard } from '../toolkit/navigator/use_back_guard';
import { useRoute } from '../toolkit/navigator/use_route';
import type { PageController } from '../toolkit/page_controller';
import { useChanges } from '../toolkit/use_changes';
import { startProcess } from './start_process';

/** The album's home. What comes before the album lies above it. */
export function MainPage(_props: { pageController: PageController }) {
  const route = useRoute();
  useBackGuard(() => appManager.moveAppToBackground(route));
  useEffect(() => startProcess.join(route), [route]);
  const album = useChanges(startProcess, () => startProcess.album);
  const gate = useChanges(startProcess, () => startProcess.getGate(route));

  useEffect(() => {
    const page = gate && appRouter.matchRoute(undefined, gate.path).route;
    if (!page) return;
    const gatePage = appNavigator.pushAndRemoveUntil(page, '/');
    return () => gatePage.close();
  }, [gate]);

  return album?.build();
}
