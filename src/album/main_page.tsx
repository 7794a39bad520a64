import { useEffect } from 'react';
import { EmptyTab } from '../shell/empty_tab';
import { eventBus } from '../shell/events/event_bus';
import { launchEventDispacher } from '../shell/events/launch_event_dispacher';
import { zqLinkEventDispacher } from '../shell/events/zq_link_event_dispacher';
import { appManager } from '../shell/plugins/app_manager';
import { EnvUtil } from '../shell/utils/env_util';
import { useBackGuard } from '../toolkit/navigator/use_back_guard';
import { useRoute } from '../toolkit/navigator/use_route';
import type { PageController } from '../toolkit/page_controller';

/** The album's home. Until there are families it greets, and takes the links that open the app. */
export function MainPage(_props: { pageController: PageController }) {
  const route = useRoute();
  useBackGuard(() => appManager.moveAppToBackground(route));

  useEffect(() => {
    let stop: (() => void) | undefined;
    let isGone = false;
    const start = async () => {
      await EnvUtil.initEnv().catch(reportError);
      if (!isGone) stop = followLinks();
    };
    void start();
    return () => {
      isGone = true;
      stop?.();
    };
  }, []);

  return <EmptyTab picture="/icon.svg" title="禾苗册" text="宝贝的每一天，都在这里" />;
}

/** How many home pages are open. They follow links together, or each link would open twice. */
let followers = 0;

function followLinks() {
  followers++;
  if (followers === 1) {
    zqLinkEventDispacher.register('home_page', launchEventDispacher.onLink);
    zqLinkEventDispacher.register('moment_detail', launchEventDispacher.onLink);
    zqLinkEventDispacher.init();
    launchEventDispacher.init();
  }
  eventBus.emit('family_init_finish', false);
  return () => {
    followers--;
    if (followers > 0) return;
    zqLinkEventDispacher.dispose();
    launchEventDispacher.dispose();
  };
}
