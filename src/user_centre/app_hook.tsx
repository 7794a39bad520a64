import { kidPages } from '../backup/queue_page/kid_pages';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';
import { loadCode } from '../toolkit/load_code';

declare module '../shell/router/app_pages' {
  interface AppPages {
    '/flarn/nickname': { nickName: string };
    '/flarn/mybaby_manager_page': { family_id: string };
  }
}

/** The user's account, children and settings. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('inFromRight', {
      '/flarn/myPage': async () => (await import('./account/user_center_my')).UserCenterMy,
      '/flarn/nickname': async () =>
        (await import('./account/user_center_nick_name')).UserCenterNickName,
      '/flarn/mybaby_manager_page': async () =>
        (await import('./kids_editor/my_baby_manager_page')).MyBabyManagerPage,
      '/flarn/ROUTE_FLARN_SUPER_TOOLS_PAGE': async () =>
        (await import('./developer/mine_center_page')).MineCenterPage,
      '/flarn/ROUTE_FLARN_ABOUT_VOG_PAGE': async () =>
        (await import('./about/about_vog_page')).AboutVogPage,
      '/flarn/settings_page': async () => (await import('./settings/settings_page')).SettingsPage,
    });
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/loginPage': async () => (await import('./developer/login_test_page')).LoginTestPage,
    });
    kidPages.openManager = (familyId) =>
      router.pushWithParams('/flarn/mybaby_manager_page', { family_id: familyId });
    kidPages.openAvatarPicker = async (onPicked) => {
      const { openAvatarPicker } = await loadCode(
        () => import('./avatar_picker/open_avatar_picker'),
      );
      openAvatarPicker(onPicked);
    };
  }
}
