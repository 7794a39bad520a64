import type { ReactNode } from 'react';
import { encodeBase64 } from '../../platform/encode_base64';
import { appRouter } from '../../shell/router/router';
import { useChanges } from '../../toolkit/use_changes';
import { useSingleRun } from '../../toolkit/use_single_run';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { TitledPage } from '../../ui/widgets/titled_page';
import { AccountAvatar } from '../account_avatar';
import { openAvatarPicker } from '../avatar_picker/open_avatar_picker';
import { UserStoreInstance } from '../store/user_store_instance';
import { logOut } from './log_out';
import { updateProfile } from './update_profile';
import styles from './user_center_my.module.css';

/** The account with its picture and name, and the way out of it. */
export function UserCenterMy() {
  const { store } = UserStoreInstance;
  const { accountInfo } = useChanges(store, () => store.state);
  const [leave, isLeaving] = useSingleRun(logOut);

  const confirmLogout = () =>
    showZQDialog({
      child: (
        <ConfirmDialog
          title="确定退出登录吗？"
          desc="下次仍可使用此账号登录"
          confirmText="退出"
          onClickConfirm={leave}
        />
      ),
      barrierDismissible: false,
    });

  return (
    <div className={styles.page}>
      <TitledPage title="我的账号信息">
        {accountInfo && (
          <>
            <Row name="头像" hint="将在相册亲友互动时展示哦" onTap={changeAvatar}>
              <AccountAvatar url={accountInfo.avatar} />
            </Row>
            <Row
              name="昵称"
              onTap={() =>
                appRouter.pushWithParams('/flarn/nickname', {
                  nickName: accountInfo.nickName ?? '',
                })
              }
            >
              {accountInfo.nickName ?? '点击设置昵称'}
              <TeskIcon item={TeskIcons.arrowForward} width={16} height={16} />
            </Row>
            <Row name="手机号">{accountInfo.securityMobile ?? '点击设置手机号'}</Row>
          </>
        )}
      </TitledPage>
      <button type="button" className={styles.logout} disabled={isLeaving} onClick={confirmLogout}>
        {isLeaving ? <VogLoadingButton /> : '退出登录'}
      </button>
    </div>
  );
}

/** The picker doesn't wait for the answer. */
function changeAvatar() {
  PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
    if (!isGranted) return;
    openAvatarPicker(async (png) => {
      void updateProfile({ avatar: encodeBase64(png) }, { 50407: '操作太频繁，请稍候重试' });
      return true;
    });
  });
}

interface RowProps {
  name: string;
  hint?: string;
  onTap?: () => void;
  /** The value. */
  children: ReactNode;
}

function Row({ name, hint, onTap, children }: RowProps) {
  const content = (
    <>
      <span className={styles.name}>
        {name}
        {hint && <small className={styles.hint}>{hint}</small>}
      </span>
      <span className={styles.value}>{children}</span>
    </>
  );
  if (!onTap) return <div className={styles.row}>{content}</div>;
  return (
    <button type="button" className={styles.row} onClick={onTap}>
      {content}
    </button>
  );
}
