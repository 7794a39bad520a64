/*
 * Draws a button for one way of inviting, by contacts or by WeChat. The type picks the icon file
 * and the extra badge, while the caller supplies the words, the busy flag and what a tap does.
 */
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { Spinner } from '../../ui/page_states/spinner';
import styles from './invitation_type_box.module.css';

interface InvitationTypeBoxProps {
  type: 'contacts' | 'wechat';
  /** Such as "微信". */
  way: string;
  /**
   * Swaps the icon for a spinner and sets aria-busy; the button stays enabled, so onTap still
   * fires.
   */
  isBusy?: boolean;
  onTap: () => void;
}

/** One of the two ways to invite relatives. */
export function InvitationTypeBox({ type, way, isBusy = false, onTap }: InvitationTypeBoxProps) {
  // The type is part of the file name: 'wechat' asks for assets/index/wechat.svg, so a new type
  // needs an icon of that name.
  const icon = { asset: `assets/index/${type}.svg`, package: 'vog_invitation' };
  return (
    <button type="button" className={styles.box} aria-busy={isBusy} onClick={onTap}>
      <span className={styles.icon} data-type={type}>
        {isBusy ? (
          <Spinner size={20} strokeWidth={4} color="var(--white)" />
        ) : (
          <AssetIcon item={icon} width={32} height={32} color="var(--white)" />
        )}
        {type === 'contacts' && (
          <img
            className={styles.hot}
            src={assetUrl('assets/index/hot.png', 'vog_invitation')}
            alt=""
          />
        )}
      </span>
      <span>
        {way}
        <wbr />
        邀请
      </span>
    </button>
  );
}
