import type { BabyInfo } from '../../family/baby_info';
import { type FamilyItem, type KidItem, KidStatus } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { FamilyService } from '../../family/family_service';
import { ChangeNotifier } from '../../platform/change_notifier';
import { validateInputs } from '../../relatives/create_family/validate_inputs';
import { callServer } from '../../shell/network/call_server';

/** A child as the user edits it. */
export interface EditedKid extends BabyInfo {
  /** Tells it from the others, also before the server knows it. */
  readonly key: number;
  /** None until a new child is saved. */
  readonly kidId?: string | undefined;
  readonly avatarUrl?: string | undefined;
  /** Whether the user has changed one of its fields. */
  readonly isChanged: boolean;
  readonly showsErrors: boolean;
}

interface KidsEditorState {
  readonly status: 'loading' | 'failed' | 'ready';
  /** As it was loaded. */
  readonly family?: FamilyItem;
  readonly kids: readonly EditedKid[];
  /** Whether there may be something to save. */
  readonly isChanged: boolean;
}

let lastKey = 0;

/** The children of a family, with what the user has changed and not saved yet. */
export class KidsEditor extends ChangeNotifier<void> {
  #state: KidsEditorState = { status: 'loading', kids: [], isChanged: false };
  readonly #removed: EditedKid[] = [];
  /** What the server was last sent of each child, by its key. */
  readonly #sent = new Map<number, ReturnType<typeof buildRow>>();

  constructor(readonly familyId: string) {
    super();
  }

  get state() {
    return this.#state;
  }

  async load() {
    this.#change({ status: 'loading' });
    const family = await this.#fetchFamily();
    if (!family?.kids) {
      this.#change({ status: 'failed' });
      return;
    }
    const kids = family.kids.flatMap((kid) => (kid ? createEditedKid(kid) : []));
    this.#change({ status: 'ready', family, kids });
  }

  add() {
    this.#change({ kids: [...this.#state.kids, createEditedKid()], isChanged: true });
  }

  /** Only what the user sees. The server hears of it with the next save. */
  remove(removed: EditedKid) {
    this.#removed.push(removed);
    const kids = this.#state.kids.filter(({ key }) => key !== removed.key);
    this.#change({ kids, isChanged: true });
  }

  changeFields({ key }: EditedKid, fields: Partial<BabyInfo>) {
    this.#changeKid(key, { ...fields, isChanged: true });
    this.allowSave();
  }

  /** The server has the picture already, but doesn't know yet which new child it belongs to. */
  showAvatar({ key }: EditedKid, avatarUrl: string) {
    this.#changeKid(key, { avatarUrl });
  }

  allowSave() {
    this.#change({ isChanged: true });
  }

  /** Has the first child that is incomplete tell what is missing. Gives whether all are complete. */
  validateAllInputs() {
    const incomplete = this.#state.kids.find((kid) => Object.keys(validateInputs(kid)).length > 0);
    if (incomplete) this.#changeKid(incomplete.key, { showsErrors: true });
    return !incomplete;
  }

  /**
   * Gives whether the server has taken all. The other parent may have changed children since they
   * were loaded: what the user has left alone stays as it is there.
   */
  async submit() {
    const family = await this.#fetchFamily();
    if (!family) return false;
    this.#findSaved(family);
    const stored = new Map(family.kids?.map((kid) => [kid?.kidId, kid]));
    for (const kid of this.#state.kids) {
      const sent = { ...kid, kidId: this.#getId(kid) };
      this.#sent.set(kid.key, buildRow(sent, stored.get(kid.kidId) ?? undefined));
    }
    const removedIds = this.#removed.flatMap((kid) => this.#getId(kid) ?? []);
    const { code } = await callServer('post', '/1/vog/family/kids', {
      query: { family_id: this.familyId },
      body: [
        ...this.#state.kids.map(({ key }) => this.#sent.get(key)),
        ...removedIds.map((kidId) => ({ kid_id: kidId, status: KidStatus.removed })),
      ],
    });
    // Also without an answer there may be other children now.
    FamilyModel.resetCache();
    return code === 0;
  }

  /**
   * The server may have new children although its answer to a save was lost. It would know them by
   * name and birthday, which the user may have changed since.
   */
  #findSaved({ kids }: FamilyItem) {
    const known = new Set([...this.#state.kids, ...this.#removed].map((kid) => this.#getId(kid)));
    for (const row of this.#sent.values()) {
      if (row.kid_id) continue;
      const found = kids?.find(
        (kid) =>
          !known.has(kid?.kidId) &&
          kid?.nickname === row.nickname &&
          kid?.bornedDate === row.borned_date,
      );
      row.kid_id = found?.kidId;
      known.add(row.kid_id);
    }
  }

  #getId({ key, kidId }: EditedKid) {
    return kidId || this.#sent.get(key)?.kid_id;
  }

  async #fetchFamily() {
    try {
      return await FamilyService.getFamily(this.familyId);
    } catch (error) {
      console.info(error);
      return undefined;
    }
  }

  #changeKid(key: number, changes: Partial<EditedKid>) {
    const kids = this.#state.kids.map((kid) => (kid.key === key ? { ...kid, ...changes } : kid));
    this.#change({ kids });
  }

  #change(changes: Partial<KidsEditorState>) {
    this.#state = { ...this.#state, ...changes };
    this.notify();
  }
}

/** A child of the family, or a new one. */
function createEditedKid(kid?: KidItem): EditedKid {
  const { kidId, avatarUrl, nickname = '', gender, birthday } = kid ?? {};
  return {
    key: ++lastKey,
    kidId,
    avatarUrl,
    nickname,
    gender,
    birthday,
    birthdayPicked: false,
    isChanged: false,
    showsErrors: false,
  };
}

/** A child as it is saved: from the page, or as the server has it if the user has changed nothing. */
function buildRow(kid: EditedKid, stored?: KidItem) {
  const { nickname, gender } = stored && !kid.isChanged ? stored : kid;
  // It stays the midnight of where it was chosen.
  const keepsBirthday = stored && !kid.birthdayPicked;
  return {
    nickname,
    gender,
    borned_date: keepsBirthday ? stored.bornedDate : kid.birthday?.getTime(),
    kid_id: kid.kidId || undefined,
    // That of a known child was stored when it was chosen.
    avatar_url: (stored ?? kid).avatarUrl || undefined,
  };
}
