import { AgeUtil } from '../family/age_util';
import type { FamilyData, FamilyItem, KidItem } from '../family/family_item';
import { assetUrl } from '../ui/asset_url';
import { PillButton } from '../ui/dialog/pill_button';
import { VogCircleAvatar } from '../ui/images/vog_circle_avatar';
import { VogLoadingWidget } from '../ui/page_states/vog_loading';
import { DelayWidget } from '../ui/widgets/delay_widget';
import styles from './family_overview.module.css';

interface FamilyOverviewProps {
  families: FamilyData | undefined;
  /** Only for a user who has none: without it they are still being loaded. */
  onCreate: (() => void) | undefined;
}

/** The children of the user's families, as old as they are today. */
export function FamilyOverview({ families, onCreate }: FamilyOverviewProps) {
  const known = (families?.data ?? []).filter((family) => family !== null);
  return (
    <main className={styles.page}>
      <img className={styles.ground} src={assetUrl('assets/login_bg_welcome.png', 'user')} alt="" />
      <h1 className={styles.title}>禾苗册</h1>
      <p className={styles.greeting}>宝贝的每一天，都在这里</p>
      {known.map((family) => (
        <FamilyCard key={family.familyId} family={family} />
      ))}
      {known.length === 0 && !onCreate && (
        <DelayWidget delay={500}>
          <div className={styles.loading}>
            <VogLoadingWidget />
          </div>
        </DelayWidget>
      )}
      {known.length === 0 && onCreate && (
        <PillButton isPrimary className={styles.create} onClick={onCreate}>
          创建我的宝贝
        </PillButton>
      )}
    </main>
  );
}

function FamilyCard({ family: { kids = [] } }: { family: FamilyItem }) {
  const known = kids.filter((kid) => kid !== null);
  return (
    <ul className={styles.family}>
      {known.map((kid) => (
        <Kid key={kid.kidId} kid={kid} />
      ))}
    </ul>
  );
}

function Kid({ kid: { nickname, avatarUrl, bornedDate } }: { kid: KidItem }) {
  return (
    <li className={styles.kid}>
      <VogCircleAvatar size={88} url={avatarUrl} imageSize={200} />
      <h2 className={styles.name}>{nickname}</h2>
      {bornedDate !== undefined && (
        <p className={styles.age}>{AgeUtil.getAgeDesc(new Date(bornedDate))}</p>
      )}
    </li>
  );
}
