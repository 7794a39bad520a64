/*
 * Lets a parent choose between mother and father, and gives everybody else a third tile that opens
 * a guide instead. The two parents are radio inputs controlled by roleType, so a tap only reports
 * through onSelected. The third tile is a plain button outside that choice: tapping it leaves
 * roleType as it is.
 */
import { useId } from 'react';
import { assetUrl } from '../../ui/asset_url';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { SwiperDialog } from '../../ui/dialog/swiper_dialog';
import { createFamilyTrack } from './create_family_track';
import styles from './parent_selector.module.css';
import { RadioMark } from './radio_mark';

/**
 * Each id is also a picture name: 'mother' needs both mother.png and mother_selected.png among the
 * assets.
 */
const parents = [
  ['mother', '妈妈'],
  ['father', '爸爸'],
] as const;

/**
 * Derived from the table, so a new row there widens this type as well.
 */
export type ParentRole = (typeof parents)[number][0];

interface ParentSelectorProps {
  roleType: ParentRole;
  onSelected: (roleType: ParentRole) => void;
}

/** What the kids call the user. Only parents create a family, others learn how they join one. */
export function ParentSelector({ roleType, onSelected }: ParentSelectorProps) {
  const name = useId();
  return (
    <div className={styles.tiles} role="radiogroup" aria-label="宝贝怎么称呼你">
      {parents.map(([parent, title]) => (
        <label key={parent} className={styles.tile} data-parent={parent}>
          <img src={getPicture(parent)} alt="" />
          <img src={getPicture(`${parent}_selected`)} alt="" />
          <input
            type="radio"
            name={name}
            checked={parent === roleType}
            onChange={() => onSelected(parent)}
          />
          <RadioMark isSelected={parent === roleType} size={24} color="var(--white)" />
          {title}
        </label>
      ))}
      <button type="button" className={styles.tile} onClick={explainInvitations}>
        <img src={getPicture('other')} alt="" />
        其他亲友
      </button>
    </div>
  );
}

/**
 * Counts the tap, then shows three pictures with one line of text for each, matched by position.
 * Both the action and the close button merely close the dialog's route.
 */
function explainInvitations() {
  void createFamilyTrack.click('register_click', {}, { spmc: 'others', spmd: 'others' });
  showZQDialog({
    builder: (route) => (
      <SwiperDialog
        title="受邀加入其他家庭？"
        actionText="确定"
        swiperImageList={['first', 'second', 'third'].map(
          (name) => `packages/vog_family/assets/invited_guide_${name}.png`,
        )}
        swiperWords={[
          '先请宝贝的爸爸妈妈邀请你',
          '打开邀请链接，或用受邀手机号登录',
          '加入后就能一起看宝贝长大',
        ]}
        actionCallback={() => route.close()}
        closeCallback={() => route.close()}
      />
    ),
  });
}

function getPicture(name: string) {
  return assetUrl(`assets/${name}.png`, 'vog_family');
}
