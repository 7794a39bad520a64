import { ChangeNotifier } from '../platform/change_notifier';
import { encodeJson } from '../platform/encode_json';
import type { ZQAcntAccountInfo } from '../shell/plugins/account_records';
import { zqAccountPlugin } from '../shell/plugins/zq_account_plugin';
import { SharedPrefsUtils } from '../shell/utils/shared_prefs_utils';
import { LatestRun } from '../toolkit/latest_run';
import { FamilyData } from './family_item';
import { FamilyService } from './family_service';

interface LoadOptions {
  /** Asks the server, also when there is a list. */
  force?: boolean;
  /** Takes the last known families, if there are any, and asks the server behind them. */
  canLoadFromLocal?: boolean;
  /** Gets what the server then answers. */
  asyncCallBack?: (families: FamilyData) => void;
}

const preference = 'FamilyData';

/**
 * The user's families, one list for the whole app. It is kept until somebody asks anew, empties it
 * or logs in or out, and comes back after a restart. Views get the very list: who changes it,
 * changes it for all. Tells when there is another list.
 */
export class Families extends ChangeNotifier<void> {
  #lastFamilies: FamilyData | undefined;
  /** Whether the server knows better, so that the next reader asks it. */
  #isOutdated = false;
  /** When the server has given the families last, in epoch milliseconds. */
  #answeredAt = 0;
  #account: ZQAcntAccountInfo | undefined;
  #isRestored = false;
  readonly #requests = new LatestRun();
  /** What the newest request brings to all who wait. None once that has failed. */
  #answer: Promise<FamilyData | undefined> | undefined;

  constructor() {
    super();
    zqAccountPlugin.changes.subscribe(() => {
      this.resetCache();
      this.#account = undefined;
      this.#show(undefined);
    });
  }

  /** The last list there was, for views: `resetCache` leaves it until there is another. */
  get lastFamilies() {
    return this.#lastFamilies;
  }

  /** To be called when somebody has logged in, and on the start when somebody is. */
  async initUid() {
    this.#account = await zqAccountPlugin.currentAccountInfo();
    const families = await this.#restore();
    // What has come meanwhile is newer.
    if (families && !this.#lastFamilies) this.#show(families);
  }

  /** Without an answer a forced call gives nothing, while others still get the list there was. */
  async getFamilies({ force = false, canLoadFromLocal = false, asyncCallBack }: LoadOptions = {}) {
    const families = this.#lastFamilies;
    if (families && !this.#isOutdated && !force) return families;
    // That there are none, only the server can tell.
    if (families?.data?.length && canLoadFromLocal) {
      this.#isOutdated = false;
      void this.#load().then((fresh) => fresh && asyncCallBack?.(fresh));
      return families;
    }
    return force ? this.#load() : (this.#answer ?? this.#load());
  }

  /**
   * Asks for what others may have changed, if the last answer is older than `maxAge` milliseconds, and
   * tells only of that. An answer that is on its way will do.
   */
  async refresh({ maxAge = 0 } = {}) {
    const isFresh = Date.now() - this.#answeredAt < maxAge;
    const isAsking = !this.#requests.signal.aborted;
    if (this.#lastFamilies && !isFresh && !isAsking) await this.#load({ isQuiet: true });
  }

  /** How many of the last known families the user has created. */
  get createdCount() {
    const uid = this.#account?.uid;
    return this.#lastFamilies?.data?.filter((family) => family?.createdBy === uid).length ?? 0;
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
    this.#account ??= await zqAccountPlugin.currentAccountInfo();
    return this.#account;
  }

  /** For whoever has changed families or kids on the server. The next read asks for them anew. */
  resetCache() {
    this.#isOutdated = true;
    this.#requests.end();
    this.#answer = undefined;
  }

  #load({ isQuiet = false } = {}) {
    this.#answer = this.#ask(this.#requests.start(), isQuiet);
    return this.#answer;
  }

  async #ask(request: AbortSignal, isQuiet: boolean): Promise<FamilyData | undefined> {
    const families = await this.#fetch();
    // Who has waited for this gets what is newer.
    if (request.aborted) return this.#answer ?? this.#load();
    this.#requests.end();
    if (!families) {
      this.#answer = undefined;
      return undefined;
    }
    this.#isOutdated = false;
    this.#answeredAt = Date.now();
    const text = encodeJson(families);
    if (isQuiet && text === encodeJson(this.#lastFamilies)) return this.#lastFamilies;
    this.#show(families);
    void SharedPrefsUtils.setString(preference, text);
    return families;
  }

  async #fetch() {
    try {
      // Fails while nobody is logged in.
      await this.quickGetCurrAccountInfo();
      return await FamilyService.getFamilies();
    } catch (error) {
      console.info(error);
      return undefined;
    }
  }

  #show(families: FamilyData | undefined) {
    this.#lastFamilies = families;
    this.notify();
  }

  /** The stored families, only once: later ones of the same run are known. */
  async #restore() {
    if (this.#isRestored) return undefined;
    this.#isRestored = true;
    try {
      const text = await SharedPrefsUtils.getString(preference);
      const families = text ? FamilyData.fromJson(JSON.parse(text)) : undefined;
      return families?.data?.length ? families : undefined;
    } catch (error) {
      // The server has the list too.
      console.info(error);
      return undefined;
    }
  }
}

export const FamilyModel = new Families();
