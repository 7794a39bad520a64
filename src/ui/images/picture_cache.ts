import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import type { Picture } from './picture';

/** Shares pictures among the views that show them, and keeps ready what was shown last. */
export class PictureCache<Kind extends Picture = Picture> {
  /** By key. The one asked for last comes last. */
  readonly #pictures = new Map<string, Kind>();

  /** So many stay ready that no view shows. */
  constructor(private readonly limit: number) {
    // What the browser has to load again it would ask for with the cookie of another account.
    zqAccountPlugin.changes.subscribe(() => this.clear());
  }

  get(key: string) {
    return this.#pictures.get(key);
  }

  /** The picture of that key for one more view. */
  take(key: string, create: () => Kind) {
    const picture = this.#pictures.get(key) ?? create();
    this.#pictures.delete(key);
    this.#pictures.set(key, picture);
    return picture;
  }

  /** What is there under the old key goes by the new one from now on, if that has nothing yet. */
  rename(oldKey: string, newKey: string) {
    const picture = this.#pictures.get(oldKey);
    if (!picture?.src || this.#pictures.has(newKey)) return;
    this.#pictures.delete(oldKey);
    this.#pictures.set(newKey, picture);
  }

  /** Has the picture loaded anew for the views that come. */
  drop(key: string) {
    this.#pictures.get(key)?.forget();
    this.#pictures.delete(key);
  }

  /** Forgets what no view waits for any longer, and what was shown long ago. */
  tidy() {
    let free = this.limit;
    for (const [key, picture] of [...this.#pictures].reverse()) {
      if (picture.isShown || (picture.src && free-- > 0)) continue;
      this.#pictures.delete(key);
      picture.forget();
    }
  }

  /** The views go on showing what they show. */
  clear() {
    const pictures = [...this.#pictures.values()];
    this.#pictures.clear();
    for (const picture of pictures) picture.forget();
  }
}
