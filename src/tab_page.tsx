import { useEffect, useState } from 'react';
import { MainPage } from './album/main_page';
import { afterFrame } from './platform/after_frame';
import { keepApp } from './platform/keep_app';
import { InvitationRoot, invitationCode } from './relatives/invitation_root';
import { AppLocalizations } from './shell/app_localizations';
import { eventBus } from './shell/events/event_bus';
import { zqAccountPlugin } from './shell/plugins/zq_account_plugin';
import { PageController } from './toolkit/page_controller';
import { MultiTabPage, type MultiTabPageConfiguration } from './ui/tab_page/multi_tab_page';
import { UserCenter, userCenterCode } from './user_centre/user_centre';

/** The first screen: the album, the relatives and the user's own things. */
export function TabPage() {
  const [configuration] = useState(configure);

  useEffect(() => {
    const { items, pageController } = configuration;
    const handleLogout = () => pageController.jumpToPage(0);
    zqAccountPlugin.onAccountLogoutSuccess(handleLogout);
    const stopJumps = eventBus.on('JUMP_TO_PAGE', (index) => {
      if (index in items) pageController.jumpToPage(index);
    });
    const stopLoading = eventBus.on('family_init_finish', () => void loadOtherTabs().then(keepApp));
    return () => {
      zqAccountPlugin.offEvent(handleLogout);
      stopJumps();
      stopLoading();
    };
  }, [configuration]);

  return <MultiTabPage configuration={configuration} />;
}

/** Once the album stands, so that they open at once. Whoever opens a missing one hears of that. */
async function loadOtherTabs() {
  await afterFrame();
  await Promise.allSettled([invitationCode.load(), userCenterCode.load()]);
}

function configure() {
  const pageController = new PageController(0);
  return {
    items: [
      {
        iconPath: 'assets/images/tabs/home.png',
        activeIconPath: 'assets/images/tabs/home_selected.png',
        text: AppLocalizations.home,
        page: <MainPage pageController={pageController} />,
        onSelectedDoubleTap: () => eventBus.emit('MULTI_TAB_ON_MAIN_PAGE_SELECTED_DOUBLE_TAP'),
      },
      {
        iconPath: 'assets/images/tabs/friends.png',
        activeIconPath: 'assets/images/tabs/friend_selected.png',
        text: AppLocalizations.friends,
        page: <InvitationRoot pageController={pageController} />,
      },
      {
        iconPath: 'assets/images/tabs/mine.png',
        activeIconPath: 'assets/images/tabs/mine_selected.png',
        text: AppLocalizations.mine,
        page: <UserCenter pageController={pageController} />,
      },
    ],
    showMiddleItem: false,
    centerItemText: AppLocalizations.friends,
    initIndex: 0,
    tabBottomAppBarHeight: 59,
    tabBottomAppBarIconHeight: 32,
    pageController,
  } satisfies MultiTabPageConfiguration;
}
