import { useCallback, useEffect, useState } from 'react';
import { notiPermissionManager } from '../../interactions/notifications/noti_permission_manager';
import { SettingsManager } from '../../moments/upload/settings_manager';
import { useChanges } from '../../toolkit/use_changes';
import { AppLifeCycleWidget } from '../../ui/widgets/app_life_cycle_widget';
import { CupertinoSwitchListTile } from '../../ui/widgets/cupertino_switch_list_tile';
import { TitledPage } from '../../ui/widgets/titled_page';
import styles from './settings_page.module.css';

/** What the app may do without asking: use the mobile network, and send notifications. */
export function SettingsPage() {
  const isMobileAllowed = useChanges(SettingsManager, () =>
    SettingsManager.checkMobileNetworkUploadPicEnable(),
  );
  const [hasNotifications, setHasNotifications] = useState<boolean>();
  const refresh = useCallback(
    async () => setHasNotifications(await notiPermissionManager.isSystemPushNotificationOpen()),
    [],
  );
  useEffect(() => void refresh(), [refresh]);

  return (
    <AppLifeCycleWidget
      onStateChange={(state) => {
        if (state === 'resumed') void notiPermissionManager.onSettingPageResume(refresh);
      }}
    >
      <TitledPage title="设置">
        <SettingsItem
          title="允许使用移动网络备份照片"
          value={isMobileAllowed}
          onChange={(value) => SettingsManager.enableMobileNetworkUploadPic(value)}
        />
        {hasNotifications !== undefined && (
          <SettingsItem
            title="新消息系统通知"
            subTitle={
              hasNotifications
                ? '将为您推送亲友互动及记录更新通知'
                : '您可能错过亲友消息，点击设置开启'
            }
            value={hasNotifications}
            onChange={(value) =>
              void notiPermissionManager.onToggleNotiSettingSwitch(value, refresh)
            }
          />
        )}
      </TitledPage>
    </AppLifeCycleWidget>
  );
}

interface SettingsItemProps {
  title: string;
  subTitle?: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

function SettingsItem({ title, subTitle, value, onChange }: SettingsItemProps) {
  return (
    <div className={styles.item}>
      <CupertinoSwitchListTile
        title={<span className={styles.title}>{title}</span>}
        subTitle={subTitle && <span className={styles.subTitle}>{subTitle}</span>}
        value={value}
        activeColor="var(--primary)"
        onChanged={onChange}
      />
    </div>
  );
}
