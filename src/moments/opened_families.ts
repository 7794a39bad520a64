import { ChangeNotifier } from '../platform/change_notifier';

/** The families whose moments on this phone are open. Before that its own photos aren't known. */
class OpenedFamilies extends ChangeNotifier<void> {
  readonly #ids = new Set<string>();

  has(familyId = '') {
    return this.#ids.has(familyId);
  }

  add(familyIds: readonly string[]) {
    for (const id of familyIds) this.#ids.add(id);
    this.notify();
  }

  /** For another account, or none. */
  clear() {
    this.#ids.clear();
    this.notify();
  }
}

export const openedFamilies = new OpenedFamilies();
