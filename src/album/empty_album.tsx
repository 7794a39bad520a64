import { assetUrl } from '../ui/asset_url';
import { PillButton } from '../ui/dialog/pill_button';
import { VogLoadingWidget } from '../ui/page_states/vog_loading';
import { DelayWidget } from '../ui/widgets/delay_widget';
import styles from './empty_album.module.css';

interface EmptyAlbumProps {
  /** Only for a user without a family: without it the families are still being loaded. */
  onCreate: (() => void) | undefined;
}

/** The album's home as long as there is no family to show. Known ones come before it is seen. */
export function EmptyAlbum({ onCreate }: EmptyAlbumProps) {
  return (
    <DelayWidget delay={500}>
      <main className={styles.page}>
        <img
          className={styles.ground}
          src={assetUrl('assets/login_bg_welcome.png', 'user')}
          alt=""
        />
        <h1 className={styles.title}>禾苗册</h1>
        <p className={styles.greeting}>宝贝的每一天，都在这里</p>
        {onCreate ? (
          <PillButton isPrimary className={styles.create} onClick={onCreate}>
            创建我的宝贝
          </PillButton>
        ) : (
          <div className={styles.loading}>
            <VogLoadingWidget />
          </div>
        )}
      </main>
    </DelayWidget>
  );
}
