import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { Router } from '../shell/router/router';
import { PrivacyAgreementPage } from './privacy/privacy_agreement_page';

/** The way in: the app's terms, the welcome page and the login. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.define('/flarn/privacyAgreementPage', {
      handler: {
        // It comes with the app: a new user sees nothing before it.
        handlerFunc: () => <PrivacyAgreementPage />,
      },
      transitionType: 'fadeIn',
    });
    router.define('/flarn/privacyAgreementContentPage', {
      handler: {
        async handlerFunc() {
          const [{ PrivacyContentPage }, { privacyPolicy }] = await Promise.all([
            import('./privacy/privacy_content_page'),
            import('./privacy/privacy_policy'),
          ]);
          return <PrivacyContentPage title="禾苗册隐私权政策" body={privacyPolicy} />;
        },
      },
      transitionType: 'cupertinoFullScreenDialog',
    });
    router.define('/flarn/licenseAgreementContentPage', {
      handler: {
        async handlerFunc() {
          const [{ PrivacyContentPage }, { licenseAgreement }] = await Promise.all([
            import('./privacy/privacy_content_page'),
            import('./privacy/license_agreement'),
          ]);
          return <PrivacyContentPage title="软件许可及服务协议" body={licenseAgreement} />;
        },
      },
      transitionType: 'cupertinoFullScreenDialog',
    });
    router.define('/flarn/loginIndexPage', {
      handler: {
        async handlerFunc() {
          const { LoginIndexPage } = await import('./welcome/login_index_page');
          return <LoginIndexPage />;
        },
      },
      transitionType: 'cupertinoFullScreenDialog',
    });
    router.define('/flarn/login_ui', {
      handler: {
        async handlerFunc(_route, { thirdPartyToken, loginType, openID }) {
          const { LoginUI } = await import('./phone_login/login_ui');
          return <LoginUI {...{ thirdPartyToken, loginType, openID }} />;
        },
      },
      transitionType: 'cupertinoFullScreenDialog',
    });
  }
}
