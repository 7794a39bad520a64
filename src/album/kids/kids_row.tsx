import type { ReactNode } from 'react';
import { AgeUtil } from '../../family/age_util';
import type { KidItem } from '../../family/family_item';
import { today } from '../../platform/today';
import { useChanges } from '../../toolkit/use_changes';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { VogCircleAvatar } from '../../ui/images/vog_circle_avatar';
import type { TabType } from '../tabs/feeds_tab_item';
import { BackupBadge } from './backup_badge';
import styles from './kids_row.module.css';
import type { BackupState } from './use_backup_state';

interface KidsRowProps {
  tabType: TabType;
  kids?: readonly (KidItem | null)[];
  hasNews: boolean;
  backupState: BackupState;
  /** The badge has shown that all is uploaded. */
  onUploaded: () => void;
}

/** The avatars of a family's children, the last of them with a badge. */
export function KidsRow({ tabType, kids = [], hasNews, backupState, onUploaded }: KidsRowProps) {
  const badge = <BackupBadge state={backupState} onUploaded={onUploaded} />;
  const known = kids.filter((kid) => kid !== null);
  if (tabType === 'Big') {
    return (
      <div className={styles.big}>
        {known.slice(0, 1).map((kid) => (
          <BigKid key={kid.kidId} kid={kid} hasPendingResult={backupState.hasPendingResult}>
            {badge}
          </BigKid>
        ))}
      </div>
    );
  }
  return (
    <div className={known.length === 1 ? styles.single : styles.several}>
      {known.map((kid, index) => (
        <div key={kid.kidId} className={styles.kid}>
          <Avatar kid={kid} size={48}>
            {index === known.length - 1 && badge}
          </Avatar>
          <span className={styles.name}>{kid.nickname}</span>
        </div>
      ))}
      {hasNews && <span className={styles.dot} role="img" aria-label="有新消息" />}
    </div>
  );
}

interface BigKidProps {
  kid: KidItem;
  hasPendingResult: boolean;
  /** Lies on the avatar. */
  children: ReactNode;
}

function BigKid({ kid, hasPendingResult, children }: BigKidProps) {
  const { nickname, birthday } = kid;
  // Tomorrow the child is older.
  useChanges(today, () => today.date);
  return (
    <>
      <Avatar kid={kid} size={80}>
        {children}
      </Avatar>
      <span className={styles.about}>
        <span className={styles.bigName}>{nickname}</span>
        {hasPendingResult ? (
          <span className={styles.confirm}>
            确认扫描结果
            <TeskIcon
              item={TeskIcons.arrowForward}
              width={16}
              height={16}
              color="var(--emphasis80)"
            />
          </span>
        ) : (
          <span>{birthday && AgeUtil.getAgeDesc(birthday)}</span>
        )}
      </span>
    </>
  );
}

interface AvatarProps {
  kid: KidItem;
  size: 48 | 80;
  children: ReactNode;
}

function Avatar({ kid: { avatarUrl }, size, children }: AvatarProps) {
  return (
    <span className={styles.avatar}>
      <VogCircleAvatar size={size - 4} url={avatarUrl} imageSize={size === 80 ? 300 : 200} />
      {children}
    </span>
  );
}
