import { useLateCode } from '../../toolkit/use_late_code';
import { assetUrl } from '../../ui/asset_url';
import styles from './welcome_video.module.css';

/** The welcoming picture, which comes alive once. It does so too while nobody sees it. */
export function WelcomeVideo({ isHidden }: { isHidden: boolean }) {
  const code = useLateCode(() => import('./welcome_player'));
  return (
    <div className={styles.video} hidden={isHidden}>
      <img className={styles.picture} src={assetUrl('assets/welcome.png', 'user')} alt="" />
      {code && <code.WelcomePlayer />}
    </div>
  );
}
