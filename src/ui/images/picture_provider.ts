import type { Picture } from './picture';
import type { PictureCache } from './picture_cache';

/** Says which picture a view shows. Those with the same key share one. */
export abstract class PictureProvider<Kind extends Picture = Picture> {
  abstract readonly key: string;
  protected abstract readonly cache: PictureCache<Kind>;
  #picture: Kind | undefined;

  protected abstract createPicture(): Kind;

  /** What an `img` shows the picture from at once. There is none until it is loaded. */
  get src() {
    return (this.#picture ?? this.cache.get(this.key))?.src;
  }

  get hasFailed() {
    return this.#picture?.hasFailed ?? false;
  }

  /** Has the picture loaded anew for the views that come. */
  evict() {
    this.cache.drop(this.key);
  }

  /** Has the picture loaded for a view, until the returned function is called. */
  readonly subscribe = (listener: () => void) => {
    this.#picture = this.resolveImage();
    const leave = this.#picture.subscribe(listener);
    return () => {
      leave();
      // By then the views that the same rendering brings have subscribed.
      queueMicrotask(() => this.cache.tidy());
    };
  };

  protected resolveImage() {
    return this.cache.take(this.key, () => this.createPicture());
  }
}
