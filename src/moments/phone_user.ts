import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import type { MediaItem } from './media/media_item';

/**
 * Who uses the phone now. It uploads the files of nobody else: what another user has left on it waits
 * until that one logs in again.
 */
class PhoneUser {
  /** Empty as long as nobody has asked. */
  uid = '';

  constructor() {
    zqAccountPlugin.changes.subscribe(() => {
      this.uid = '';
    });
  }

  async find() {
    if (!this.uid) {
      const account = await zqAccountPlugin.currentAccountInfo().catch(() => undefined);
      this.uid = account?.uid ?? '';
    }
    return this.uid;
  }

  /** Whether this user brings the media to its moment. */
  brings({ isNotEmpty, uid }: MediaItem) {
    return isNotEmpty && (!uid || uid === this.uid);
  }
}

export const phoneUser = new PhoneUser();
