import { JuxTivraPlugin } from '../../shell/plugins/jux_tivra_plugin';
import { appRouter } from '../../shell/router/router';
import { EnvUtil } from '../../shell/utils/env_util';
import { TabUserTrackWidget } from '../../telemetry/page_track/tab_user_track_widget';
import type { PageController } from '../../toolkit/page_controller';
import { useChanges } from '../../toolkit/use_changes';
import type { IconItem } from '../../ui/icons/asset_icon';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { AccountAvatar } from '../account_avatar';
import { UserStoreInstance } from '../store/user_store_instance';
import { getContactUrl } from './get_contact_url';
import styles from './user_center_tab.module.css';

const tabIndex = 2;

const track = { spmBPoint: 'account', pageName: 'page_account', params: { ev_ct: 'account' } };

/** Who is logged in, and the ways to all that belongs to the user. */
export function UserCenterTab({ pageController }: { pageController: PageController }) {
  const { store } = UserStoreInstance;
  const { accountInfo, myFamilyId, defaultNickname } = useChanges(store, () => store.state);
  const isActive = useChanges(pageController, () => pageController.page === tabIndex);
  const name = accountInfo && (accountInfo.nickName || defaultNickname);

  const openAccount = () => {
    if (accountInfo) appRouter.push('/flarn/myPage');
    else appRouter.pushWithParams('/flarn/login_ui', { loginType: '6' });
  };
  const row = (icon: IconItem, title: string, open: () => void) => (
    <button type="button" className={styles.row} onClick={open}>
      <TeskIcon item={icon} />
      <span className={styles.title}>{title}</span>
      <Arrow />
    </button>
  );

  return (
    <TabUserTrackWidget isActive={isActive} delegate={track}>
      <main className={styles.page}>
        <section>
          <button
            type="button"
            className={styles.user}
            aria-label={name || '我的账号'}
            onClick={openAccount}
          >
            <AccountAvatar url={accountInfo?.avatar} />
            <span className={styles.title}>{name}</span>
            <Arrow />
          </button>
        </section>
        {myFamilyId && (
          <section>
            {row(TeskIcons.myBaby, '我的宝贝', () =>
              appRouter.pushWithParams('/flarn/mybaby_manager_page', { family_id: myFamilyId }),
            )}
          </section>
        )}
        <section>
          {row(TeskIcons.settings, '设置', () => appRouter.push('/flarn/settings_page'))}
          {row(TeskIcons.about, '关于', () => appRouter.push('/flarn/ROUTE_FLARN_ABOUT_VOG_PAGE'))}
          {row(
            TeskIcons.parentGroup,
            '联系禾苗册',
            () => void JuxTivraPlugin.openWebViewWithURL(getContactUrl()),
          )}
          {EnvUtil.subVerson !== 'app' &&
            row(TeskIcons.about, '超级工具箱', () =>
              appRouter.push('/flarn/ROUTE_FLARN_SUPER_TOOLS_PAGE'),
            )}
        </section>
      </main>
    </TabUserTrackWidget>
  );
}

function Arrow() {
  return <TeskIcon item={TeskIcons.arrowForward} width={16} height={16} />;
}
