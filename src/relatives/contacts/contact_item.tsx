/*
 * Draws one contact as a row, with a checkbox when several people can be ticked and otherwise with
 * a button that invites at once. The provider does the work in both cases, and its notices bring
 * the row up to date.
 */
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { AssetIcon } from '../../ui/icons/asset_icon';
import type { ContactInviter } from './contact_inviter';
import type { ContactInviterProvider } from './contact_inviter_provider';
import styles from './contact_item.module.css';

interface ContactItemProps {
  provider: ContactInviterProvider;
  contactInviter: ContactInviter;
}

/** Somebody to tick, or to invite at once. */
export function ContactItem({ provider, contactInviter }: ContactItemProps) {
  // The provider looks at this route once the server has answered, and opens the share page only
  // if it is still open.
  const route = useRoute();
  // The tick is a plain field of the contact, so a change shows only because `selectContact`
  // notifies after it.
  const isSelected = useChanges(provider, () => contactInviter.isSelected);
  const name = (
    <span className={styles.person}>
      <span className={styles.name}>{contactInviter.fullName}</span>
      <span className={styles.number}>{contactInviter.phoneNumber}</span>
    </span>
  );
  if (provider.multiSelectMode) {
    const asset = `assets/checkbox_${isSelected ? 'active' : 'disactive'}.svg`;
    return (
      <li>
        <label className={styles.row}>
          {name}
          <input
            type="checkbox"
            className={styles.checkbox}
            checked={isSelected}
            onChange={() => provider.selectContact(contactInviter)}
          />
          <AssetIcon item={{ asset, package: 'vog_invitation' }} />
        </label>
      </li>
    );
  }
  // Given a contact, `sendInvite` ignores the ticks. While another invitation is being sent, a
  // click does nothing.
  return (
    <li className={styles.row}>
      {name}
      <button
        type="button"
        className={styles.invite}
        onClick={() => provider.sendInvite(route, contactInviter)}
      >
        邀请
      </button>
    </li>
  );
}
