/*
 * Shows one of two views, depending on whether the account has a profile: who is logged in, or a
 * form to log in with. Both follow the account, so a login or logout made elsewhere switches the
 * view too.
 */
import { useChanges } from '../../src/toolkit/use_changes';
import type { Account } from '../components/account';
import { Command } from './command';
import styles from './panel.module.css';

/**
 * The names are matched in lower case against the owner, so `papa` begins with Papa's number. Any
 * other owner begins with the first entry.
 */
const people = { Mama: '13800000001', Papa: '13800000002', Oma: '13800000003' };

/** Logs people in and out without the app's own pages, and shows the code that came by SMS. */
export function AccountPanel({ account, owner }: { account: Account; owner: string }) {
  const profile = useChanges(account, () => account.profile);
  const smsCode = useChanges(account, () => account.smsCode);
  if (profile) {
    return (
      <div className={styles.account}>
        <strong>{profile.nickName}</strong>
        {profile.phoneNumber}
        <button type="button" onClick={() => account.logOut()}>
          Log out
        </button>
      </div>
    );
  }
  // The form is built anew after each logout and so begins with the owner's number again, not with
  // the one last typed.
  return (
    <>
      <Command
        name="Log in"
        label="Phone number"
        examples={people}
        start={Object.keys(people).find((name) => name.toLowerCase() === owner)}
        onRun={(phoneNumber) => account.logInAs(phoneNumber)}
      />
      {smsCode && (
        <p className={styles.code}>
          SMS code <output>{smsCode}</output>
        </p>
      )}
    </>
  );
}
