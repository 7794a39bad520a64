import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';
import { PrivacyAgreementPage } from './privacy/privacy_agreement_page';

declare module '../shell/router/app_pages' {
  interface AppPages {
    /** Texts of a `ZQAcntLoginType`, and of what the login of another service has given. */
    '/flarn/login_ui': { loginType: string; thirdPartyToken?: string; openID?: string };
  }
}

/** The way in: the app's terms, the welcome page and the login. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.define('/flarn/privacyAgreementPage', {
      // It comes with the app, and at once: a new user sees nothing before it.
      handler: { handlerFunc: () => <PrivacyAgreementPage /> },
      transitionType: 'fadeIn',
    });
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/privacyAgreementContentPage': async () =>
        (await import('./privacy/policy_pages')).PrivacyPolicyPage,
      '/flarn/licenseAgreementContentPage': async () =>
        (await import('./privacy/policy_pages')).LicenseAgreementPage,
      '/flarn/loginIndexPage': async () =>
        (await import('./welcome/login_index_page')).LoginIndexPage,
      '/flarn/login_ui': async () => (await import('./phone_login/login_ui')).LoginUI,
    });
  }
}
