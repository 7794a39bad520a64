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
    let isGone = false;
    const start = async () => {
      await EnvUtil.initEnv().catch(reportError);
      if (isGone) return;
      zqLinkEventDispacher.register('home_page', launchEventDispacher.onLink);
      zqLinkEventDispacher.register('moment_detail', launchEventDispacher.onLink);
      zqLinkEventDispacher.init();
      launchEventDispacher.init();
      eventBus.emit('family_init_finish', false);
    };
    void start();
    return () => {
      isGone = true;
      zqLinkEventDispacher.dispose();
      launchEventDispacher.dispose();
    };
  }, []);

  return <EmptyTab picture="/icon.svg" title="禾苗册" text="宝贝的每一天，都在这里" />;
}
