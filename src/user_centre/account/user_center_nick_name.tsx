import { useEffect, useRef, useState } from 'react';
import type { PageParams } from '../../shell/router/app_pages';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { BackButton } from '../../ui/widgets/back_button';
import { LimitedTextField } from '../../ui/widgets/limited_text_field';
import { NavHeader } from '../../ui/widgets/nav_header';
import { updateProfile } from './update_profile';
import styles from './user_center_nick_name.module.css';

/** Where the user gives the account another name. */
export function UserCenterNickName({ nickName }: PageParams<'/flarn/nickname'>) {
  const route = useRoute();
  const field = useRef<HTMLInputElement>(null);
  const [text, setText] = useState('');

  const hasEntered = useChanges(appNavigator, () => route.hasEntered);
  useEffect(() => {
    // The keyboard would else come up under a page that still moves.
    if (hasEntered) field.current?.focus();
  }, [hasEntered]);

  const submit = async () => {
    // Whoever doesn't want to wait closes it and goes back.
    const dialog = showZQDialog({
      child: (
        <div role="dialog" aria-modal="true" aria-label="请稍候">
          <VogLoadingWidget />
        </div>
      ),
    });
    await updateProfile({ nickName: text });
    dialog.close();
    route.close();
  };

  return (
    <div className={styles.page}>
      <NavHeader
        height={50}
        left={<BackButton onTap={() => route.close()} />}
        right={
          <button
            type="button"
            className={styles.submit}
            data-active={text !== '' || undefined}
            onClick={submit}
          >
            确定
          </button>
        }
      />
      <main className={styles.content}>
        <p className={styles.explanation}>此名字或昵称将在相册互动中展示</p>
        <div className={styles.field}>
          <LimitedTextField
            ref={field}
            value={text}
            onChange={setText}
            maxLength={10}
            hint={nickName || '请设置昵称'}
          />
        </div>
        <p className={styles.hint}>仅支持汉字、字母及非特殊字符</p>
      </main>
    </div>
  );
}
