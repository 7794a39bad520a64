import { FamilyModel } from '../../family/family_model';
import { FamilyService } from '../../family/family_service';
import { getFamilies, getFamilyIds } from '../../family/get_families';
import { ChangeNotifier } from '../../platform/change_notifier';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { LatestRun } from '../../toolkit/latest_run';
import { InvitationInfo } from './invitation_info';

type InvitationState =
  | { readonly status: 'loading' | 'fail' }
  | { readonly status: 'loaded'; readonly info: InvitationInfo };

/** After them the user may belong to other families. */
const familyEvents = [
  'EVENT_VOG_FAMILY_CREATED',
  'EVENT_VOG_ACCEPT_INVITE_SUCCESS',
  'EVENT_VOG_CHECK_CREATE_FAMILY',
] as const;

/** After them the family in front looks different. */
const memberEvents = [
  'EVENT_VOG_INVITATION_REFRESH',
  'EVENT_VOG_BABY_INFO_UPDATED',
  'EVENT_VOG_INVITATION_ACCEPT_NOTICE_INVITE',
] as const;

/** Loads the family that the relatives' tab shows. */
export class InvitationStore extends ChangeNotifier<void> {
  #state: InvitationState = { status: 'loading' };
  #visits = 0;
  /** The family that the user has chosen last, also while it loads. None for the first one. */
  #chosenId: string | undefined;
  readonly #loads = new LatestRun();

  get state() {
    return this.#state;
  }

  /** How often the tab has begun anew with the first family: at its top, and without its menus. */
  get visits() {
    return this.#visits;
  }

  /** Loads, and from then on follows what happens to the families. Gives the way to stop that. */
  connect() {
    const start = () => void this.load();
    const startAnew = () => {
      this.#leave();
      start();
    };
    let knownIds = getFamilyIds(FamilyModel.lastFamilies);
    const followFamilies = () => {
      const { lastFamilies } = FamilyModel;
      const ids = getFamilyIds(lastFamilies);
      // Each load here makes the model tell, too.
      const isNew = ids.join() !== knownIds.join();
      knownIds = ids;
      if (!lastFamilies || !isNew || this.#state.status === 'loading') return;
      if (this.#chosenId && !ids.includes(this.#chosenId)) startAnew();
      else void this.reload();
    };
    zqAccountPlugin.onAccounLoginSuccess(start);
    const endings = [
      () => zqAccountPlugin.offEvent(start),
      zqAccountPlugin.changes.subscribe(() => this.#leave()),
      FamilyModel.subscribe(followFamilies),
      eventBus.on('EVENT_VOG_QUIT_FAMILY_SUCCESS', startAnew),
      ...familyEvents.map((event) => eventBus.on(event, start)),
      ...memberEvents.map((event) => eventBus.on(event, () => void this.reload())),
    ];
    start();
    return () => {
      this.#loads.end();
      for (const end of endings) end();
    };
  }

  /** Gives false if it fails, and leaves the family that there is. */
  reload() {
    return this.load(this.#chosenId);
  }

  /**
   * Brings a family to the front, or else the user's first one. Only the latest call counts. Gives
   * false if it fails: then the family in front stays, unless the user's families are in question.
   */
  async load(familyId?: string) {
    const load = this.#loads.start();
    this.#chosenId = familyId;
    const info = await fetchInfo(familyId).catch((error) => console.info(error));
    if (load.aborted) return true;
    if (familyId === undefined) this.#visits += 1;
    if (info) this.#show({ status: 'loaded', info });
    else if (familyId === undefined) this.#show({ status: 'fail' });
    this.#chosenId = this.#state.status === 'loaded' ? this.#state.info.family.familyId : undefined;
    return info !== undefined;
  }

  /** Nobody sees the family any more, nor invites somebody to it. */
  #leave() {
    this.#loads.end();
    this.#chosenId = undefined;
    this.#show({ status: 'loading' });
  }

  #show(state: InvitationState) {
    this.#state = state;
    this.notify();
  }
}

async function fetchInfo(familyId: string | undefined) {
  const families = getFamilies(await FamilyModel.getFamilies({ force: true }));
  const family = families.find((family) => family.familyId === familyId) ?? families[0];
  if (!family?.familyId) return undefined;
  const memberInfo = await FamilyService.getMembers(family.familyId);
  // Without its members every role would look free.
  if (!memberInfo?.members) return undefined;
  const { uid } = await FamilyModel.quickGetCurrAccountInfo();
  return new InvitationInfo(families, family, memberInfo, uid);
}
