import { PolicyLink } from '../../login/privacy/policy_link';
import { clipboard } from '../../platform/clipboard';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { JuxUlogPlugin } from '../../shell/plugins/jux_ulog_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { EnvUtil } from '../../shell/utils/env_util';
import { useRoute } from '../../toolkit/navigator/use_route';
import { assetUrl } from '../../ui/asset_url';
import { Toast } from '../../ui/toast/toast';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import styles from './about_vog_page.module.css';

/** Which version of the app this is, and what its user has agreed to. */
export function AboutVogPage() {
  const route = useRoute();
  return (
    <div className={styles.page}>
      <NavHeader height={48} left={<BackButton onTap={() => route.close()} />} />
      <main className={styles.content}>
        <img
          className={styles.icon}
          src={assetUrl('assets/app_icon.png', 'jux_usercenter')}
          alt=""
        />
        <button type="button" className={styles.name} onClick={sendDiagnosis}>
          禾苗册
        </button>
        <p className={styles.version}>{[EnvUtil.appVerson, EnvUtil.downloadChannel].join('\n')}</p>
        <footer className={styles.footer}>
          <p>
            <PolicyLink policy="licenseAgreement">《软件许可和服务协议》</PolicyLink>和
            <PolicyLink policy="privacyAgreement">《隐私保护指引》</PolicyLink>
          </p>
          <p>
            禾苗册 版权所有
            <br />
            Copyright © All Rights Reserved
          </p>
        </footer>
      </main>
    </div>
  );
}

/** Has the phone send its log, and copies what it is found by for the user to send along. */
async function sendDiagnosis() {
  try {
    const deviceId = await JuxBaseframeworkPlugin.getXdvid();
    const { uid } = await zqAccountPlugin.currentAccountInfo();
    JuxUlogPlugin.triggerUpload();
    const text = `将下列信息粘贴反馈：\nxdvid:${deviceId}\nuid:${uid}\n有助于加快解决问题`;
    await clipboard.writeText(text);
    Toast.show(text, { duration: 3 });
  } catch (error) {
    console.info(error);
  }
}
