/*
 * Puts an invitation store behind the relatives tab and shows the page that fits its status. The
 * store lives in this component, an effect connects it, and its changes come back through
 * useChanges as the state that picks between the home, the loading sign and the network error.
 * Page switches and app lifecycle changes both lead to a reload.
 */
import { useEffect, useState } from 'react';
import { lifecycle } from '../../platform/lifecycle';
import type { PageController } from '../../toolkit/page_controller';
import { useChanges } from '../../toolkit/use_changes';
import { NetworkErrorPage } from '../../ui/page_states/network_error_page';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import { InvitationIndexHome } from './invitation_index_home';
import { InvitationStore } from './invitation_store';

/** The tab of the relatives, once its code is there. */
export function InvitationTab({ pageController }: { pageController: PageController }) {
  const [store] = useState(() => new InvitationStore());
  useEffect(() => store.connect(), [store]);
  useEffect(() => {
    // Members may have come and gone while nobody was looking.
    const refresh = () => {
      // Both subscriptions end up here, so a reload needs both conditions at once: page 1 in front
      // and the app not in the background.
      if (pageController.page === 1 && !lifecycle.isAppInBackground) void store.reload();
    };
    const endings = [pageController.subscribe(refresh), lifecycle.subscribe(refresh)];
    return () => {
      for (const end of endings) end();
    };
  }, [store, pageController]);
  const state = useChanges(store, () => store.state);

  if (state.status === 'loaded') {
    // A new value of visits gives a new key, so React mounts the home afresh and drops its local
    // state.
    return (
      <InvitationIndexHome
        key={store.visits}
        store={store}
        info={state.info}
        pageController={pageController}
      />
    );
  }
  if (state.status === 'loading') {
    return (
      <DelayWidget delay={500}>
        <VogLoadingWidget />
      </DelayWidget>
    );
  }
  return <NetworkErrorPage onTap={() => void store.load()} />;
}
