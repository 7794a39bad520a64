import { encodeJson } from '../platform/encode_json';
import type { ZQAcntAccountInfo } from '../shell/plugins/account_records';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { SharedPrefsUtils } from '../shell/utils/shared_prefs_utils';
import { FamilyData } from './family_item';
import { FamilyService } from './family_service';

interface LoadOptions {
  /** Asks the server, also when there is a list. */
  force?: boolean;
  /** Takes the last known list, if there is one, and asks the server behind it. */
  canLoadFromLocal?: boolean;
  /** Gets what the server then answers. */
  asyncCallBack?: (families: FamilyData) => void;
}

const preference = 'FamilyData';

/**
 * The user's families, one list for the whole app. It is kept until somebody asks anew, empties it
 * or logs in or out, and comes back after a restart. Views get the very list: who changes it,
 * changes it for all.
 */
export class Families {
  #families: FamilyData | undefined;
  /** The last list there was. It outlives `resetCache`. */
  #lastFamilies: FamilyData | undefined;
  #account: ZQAcntAccountInfo | undefined;
  #isRestored = false;
  /** The request that all wait for who find no list. */
  #firstLoad: Promise<FamilyData | undefined> | undefined;
  #requests = 0;
  /** This request and those before it: what they bring is no longer true. */
  #outdatedRequests = 0;
  /** Whether the list is newer than the last `resetCache`. The last known one may not be. */
  #isFresh = false;

  constructor() {
    const forget = () => {
      this.resetCache();
      this.#lastFamilies = undefined;
      this.#account = undefined;
    };
    zqAccountPlugin.onAccounLoginSuccess(forget);
    zqAccountPlugin.onAccountLogoutSuccess(forget);
  }

  /** To be called when somebody has logged in, and on the start when somebody is. */
  async initUid() {
    this.#account = await zqAccountPlugin.currentAccountInfo();
    const request = ++this.#requests;
    const families = await this.#restore();
    if (request <= this.#outdatedRequests) return;
    this.#lastFamilies = families;
    if (families) this.#families = families;
  }

  /** Without an answer a forced call gives nothing, while others still get the list there was. */
  async getFamilies({ force = false, canLoadFromLocal = false, asyncCallBack }: LoadOptions = {}) {
    await allHaveHeard();
    if (this.#families && !force) return this.#families;
    if (this.#lastFamilies && canLoadFromLocal) {
      this.#families = this.#lastFamilies;
      void this.#loadBehind(asyncCallBack);
      return this.#families;
    }
    try {
      return await (force ? this.#load() : this.#loadOnce());
    } catch (error) {
      console.info(error);
      return undefined;
    }
  }

  async getFamily(familyId: string) {
    const families = await this.getFamilies();
    return families?.data?.find((family) => family?.familyId === familyId) ?? undefined;
  }

  async getFamilyCount() {
    const families = await this.getFamilies();
    return families?.data?.length ?? 0;
  }

  /** The family that the user has created, the first of several. */
  async getMyCreatedFamily() {
    const families = await this.getFamilies();
    return families?.getMyCreatedFamily(this.#account?.uid);
  }

  async isMyCreatedFamily(familyId: string) {
    const family = await this.getMyCreatedFamily();
    return family?.familyId === familyId;
  }

  /** The account as it was when it was first asked for. Its id doesn't change. */
  async quickGetCurrAccountInfo() {
    await allHaveHeard();
    this.#account ??= await zqAccountPlugin.currentAccountInfo();
    return this.#account;
  }

  /** For whoever has changed families or kids on the server. The next read asks for them anew. */
  resetCache() {
    this.#families = undefined;
    this.#isFresh = false;
    this.#outdatedRequests = this.#requests;
  }

  async #loadBehind(callBack: LoadOptions['asyncCallBack']) {
    const families = await this.#load();
    if (families) callBack?.(families);
  }

  #loadOnce() {
    this.#firstLoad ??= this.#load().finally(() => {
      this.#firstLoad = undefined;
    });
    return this.#firstLoad;
  }

  async #load(): Promise<FamilyData | undefined> {
    const request = ++this.#requests;
    // Fails while nobody is logged in.
    await this.quickGetCurrAccountInfo();
    const families = await FamilyService.getFamilies();
    if (request <= this.#outdatedRequests) {
      return this.#isFresh ? this.#families : this.getFamilies({ force: true });
    }
    if (!families) return undefined;
    this.#outdatedRequests = request;
    this.#families = families;
    this.#isFresh = true;
    this.#lastFamilies = families;
    void SharedPrefsUtils.setString(preference, encodeJson(families));
    return families;
  }

  /** The stored list, only once: later ones of the same run are known. */
  async #restore() {
    if (this.#isRestored) return undefined;
    this.#isRestored = true;
    try {
      const text = await SharedPrefsUtils.getString(preference);
      return text ? FamilyData.fromJson(JSON.parse(text)) : undefined;
    } catch (error) {
      // The server has the list too.
      console.info(error);
      return undefined;
    }
  }
}

/** Others may hear of a login before the list does, and would get that of the old account. */
const allHaveHeard = () => Promise.resolve();

export const FamilyModel = new Families();
