import { Fragment } from 'react';
import { AgeUtil } from '../../family/age_util';
import type { FamilyItem } from '../../family/family_item';
import styles from './kids_date_info.module.css';

interface KidsDateInfoProps {
  /** Epoch milliseconds. */
  time: number;
  family: FamilyItem;
}

/** How old the children were on a day, if there are one or two. */
export function KidsDateInfo({ time, family }: KidsDateInfoProps) {
  const kids = (family.kids ?? []).flatMap((kid) => kid ?? []);
  if (kids.length !== 1 && kids.length !== 2) return null;
  const simpleInfo = kids.length === 2;
  const compareDate = new Date(time);
  return (
    <span className={styles.ages}>
      {kids.map(({ kidId, nickname, birthday }) => {
        if (!birthday) return null;
        const age = AgeUtil.getMomentTitleAgeDesc(birthday, { compareDate, simpleInfo });
        if (!age) return null;
        return (
          <Fragment key={kidId}>
            {simpleInfo && <span className={styles.dot} />}
            {simpleInfo && <span className={styles.name}>{nickname}</span>}
            {simpleInfo ? ` ${age}` : age}
          </Fragment>
        );
      })}
    </span>
  );
}
