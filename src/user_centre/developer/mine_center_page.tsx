import { useEffect, useReducer, useState } from 'react';
import { MomentQueuePage } from '../../backup/queue_page/moment_queue_page';
import { imageScaleSize } from '../../interactions/media_grid/image_scale_size';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { VogProxy } from '../../shell/network/vog_proxy';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { appRouter } from '../../shell/router/router';
import { EnvUtil, VOG_ENV_STATE } from '../../shell/utils/env_util';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { slideFromBelow } from '../../toolkit/navigator/transitions';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { assetUrl } from '../../ui/asset_url';
import { BackButton } from '../../ui/widgets/back_button';
import { NavHeader } from '../../ui/widgets/nav_header';
import { deleteFamilyAndExit } from './delete_family_and_exit';
import styles from './mine_center_page.module.css';
import { ToolField } from './tool_field';

const environments = [
  { state: VOG_ENV_STATE.Release, name: '正式' },
  { state: VOG_ENV_STATE.Test, name: '测试' },
  { state: VOG_ENV_STATE.PreRelease, name: '预发' },
];

const sizes = { small9: '9*9小图', normal2: '2*2中图', big1: '1*1大图' } as const;

/** For developers: ways to try out what else happens seldom, or never. */
export function MineCenterPage() {
  const route = useRoute();
  const isLogin = useLogin();
  const [, rebuild] = useReducer((count: number) => count + 1, 0);
  const [deleteFamily, isDeleting] = useSingleRun(deleteFamilyAndExit);

  const environment = environments[EnvUtil.envState ?? VOG_ENV_STATE.Release];
  const changeEnvironment = async () => {
    const next = environments[((environment?.state ?? 0) + 1) % environments.length];
    if (next) await EnvUtil.setVOGEnvState(next.state);
    rebuild();
  };

  return (
    <div className={styles.page}>
      <div
        className={styles.head}
        style={{ backgroundImage: `url("${assetUrl('assets/images/moment_list/top_bg.png')}")` }}
      >
        <NavHeader height={48} left={<BackButton onTap={() => route.close()} />} />
      </div>
      <main className={styles.tools}>
        <MineCenterButton onClick={() => appRouter.push('/flarn/detectConfigPage')}>
          识别工具箱
        </MineCenterButton>
        <hr />
        <MineCenterButton disabled={!isLogin || isDeleting} onClick={deleteFamily}>
          删除家庭+退登+退出
        </MineCenterButton>
        <MineCenterButton
          onClick={() => (isLogin ? logOut() : appRouter.push('/flarn/loginIndexPage'))}
        >
          {isLogin ? '退登' : '登录'}
        </MineCenterButton>
        <MineCenterButton onClick={() => momentNotifier.requestCleanData()}>
          清除当前Feed流缓存并请求更新
        </MineCenterButton>
        <hr />
        <MineCenterButton onClick={changeEnvironment}>
          {`当前为【${environment?.name}】环境（点击切换）`}
        </MineCenterButton>
        <MineCenterButton
          onClick={() =>
            appNavigator.push({ view: () => <MomentQueuePage />, transition: slideFromBelow })
          }
        >
          当前备份任务情况
        </MineCenterButton>
        <ToolField
          icon="wifi"
          hint="设置代理"
          start={VogProxy.proxyIp}
          onSubmit={(host) => {
            VogProxy.proxyIp = host;
          }}
        />
        <MineCenterButton onClick={() => void JuxBaseframeworkPlugin.nativeCrash()}>
          Native崩溃测试
        </MineCenterButton>
        <MineCenterButton onClick={() => void failLater()}>Flarn异常测试</MineCenterButton>
        {(['small9', 'normal2', 'big1'] as const).map((size) => (
          <ToolField
            // The hint tells the size once the field is empty again.
            key={`${size}${imageScaleSize[size]}`}
            icon="aspect_ratio"
            hint={`${sizes[size]}分辨率: ${imageScaleSize[size]}`}
            onSubmit={(text) => {
              if (/^\d+$/.test(text)) imageScaleSize[size] = Number(text);
              rebuild();
            }}
          />
        ))}
      </main>
    </div>
  );
}

/** Whether somebody is logged in, also when that changes. */
function useLogin() {
  const [isLogin, setLogin] = useState(false);
  useEffect(() => {
    const handleLogin = () => setLogin(true);
    const handleLogout = () => setLogin(false);
    zqAccountPlugin.onAccounLoginSuccess(handleLogin);
    zqAccountPlugin.onAccountLogoutSuccess(handleLogout);
    void zqAccountPlugin.isLogin().then(setLogin);
    return () => {
      zqAccountPlugin.offEvent(handleLogin);
      zqAccountPlugin.offEvent(handleLogout);
    };
  }, []);
  return isLogin;
}

function logOut() {
  momentNotifier.onCleanCache();
  void zqAccountPlugin.logout(() => false);
}

/** Nobody waits for it, so that the app's last handler gets the error. */
async function failLater() {
  throw new Error('这是模拟的exception');
}

interface MineCenterButtonProps {
  disabled?: boolean;
  onClick: () => void;
  children: string;
}

function MineCenterButton({ disabled, onClick, children }: MineCenterButtonProps) {
  return (
    <button type="button" className={styles.button} disabled={disabled} onClick={onClick}>
      {children}
    </button>
  );
}
