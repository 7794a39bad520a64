import { preferences } from '../../platform/preferences';
import { eventBus } from '../../shell/events/event_bus';
import { FamilyModel } from '../family_model';

const preference = 'invite_tab_guide_show';

/**
 * Has the tab of the relatives pointed at once the album is worth showing: two moments are
 * published and the user has scrolled far. Only the first run after the installation does that.
 */
export class TabGuideTrigger {
  #isPending = false;
  #hasScrolled = false;
  #publishedMoments = 0;

  constructor() {
    void this.#checkConfig();
  }

  countMoment() {
    this.#publishedMoments++;
    void this.#checkState();
  }

  countScroll() {
    this.#hasScrolled = true;
    void this.#checkState();
  }

  /** Asynchronous, so that a store that fails costs only the guide. */
  async #checkConfig() {
    if (preferences.getInt(preference) !== undefined) return;
    preferences.set(preference, 1);
    this.#isPending = true;
  }

  async #checkState() {
    if (!this.#isPending || !this.#hasScrolled || this.#publishedMoments < 2) return;
    this.#isPending = false;
    const families = await FamilyModel.getFamilies();
    const family = families?.data?.find((item) => item && item.roleType !== 'friend');
    const { familyId } = family ?? {};
    if (familyId) eventBus.emit('EVENT_VOG_INVITATION_TAB_GUIDE', { familyId });
  }
}
