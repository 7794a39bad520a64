import type { FragmentInstance, RefObject } from 'react';
// Says what a fragment can do in a web page.
import type {} from 'react-dom';
import { afterFrame } from '../../platform/after_frame';
import { callListeners } from '../../platform/listeners';

/** What an item hears about itself. */
export interface ExposeItemInfo<Data = unknown> {
  readonly id: string;
  readonly data: Data;
  /** How much of it was in view when it last was, from 0 to 1. */
  readonly ratio: number;
  /** Whether it had been in view before. */
  readonly isRepeat: boolean;
}

export interface ExposeItemSettings<Data = unknown> {
  /** Its own within the list. */
  readonly id: string;
  readonly data: Data;
  readonly onAppear?: (info: ExposeItemInfo<Data>) => void;
  readonly onDisappear?: (info: ExposeItemInfo<Data>) => void;
}

export interface ExposeSettings {
  /** What items have to lie in to be in view. */
  readonly viewport: RefObject<Element | null>;
  /** How much of an item brings it into view. */
  readonly ratio: number;
  /** An item stays in view while there is more of it than this. */
  readonly disappearRatio: number;
  /** Checks once when the first items are there, without waiting for the user to scroll. */
  readonly initialCheck: boolean;
  /** Tells an item each time it comes into view, not the first time only. */
  readonly repeat: boolean;
}

/** Knows which items of a list are in view, and tells them when that changes. */
export class ExposeController {
  /** Set by the checker of the list, before any item comes. */
  settings!: ExposeSettings;
  readonly #items = new Map<string, ExposeItemState>();
  readonly #exposedIds = new Set<string>();
  readonly #repeatIds = new Set<string>();
  #hasInitialCheck = false;

  /**
   * Adds an item, or tells where it is now: its data and callbacks stay those that it came with.
   * One that has been told all it will ever be is not added again.
   */
  add(settings: ExposeItemSettings, view: FragmentInstance) {
    const { initialCheck, repeat } = this.settings;
    if (initialCheck && !this.#hasInitialCheck) {
      this.#hasInitialCheck = true;
      afterFrame().then(() => this.check());
    }
    if (!repeat && this.#exposedIds.has(settings.id)) return;
    const item = this.#items.get(settings.id);
    if (item) item.view = view;
    else this.#items.set(settings.id, new ExposeItemState(settings, view));
  }

  /** Removes an item. One that has never been told to be out of view is told so now. */
  remove(id: string) {
    const item = this.#items.get(id);
    this.#items.delete(id);
    if (item && !item.hasDisappeared) item.disappear();
  }

  /** Forgets what has been in view: the next check tells the items anew. */
  clear() {
    this.#exposedIds.clear();
    for (const item of this.#items.values()) item.isVisible = false;
  }

  /** The list has gone, and its items go by themselves. The next list starts afresh. */
  reset() {
    this.#exposedIds.clear();
    this.#repeatIds.clear();
    this.#hasInitialCheck = false;
  }

  /** Whether the item was in view again after the check that found it first. Only with `repeat`. */
  checkRepeat(id: string) {
    return this.#repeatIds.has(id);
  }

  /** Measures all items at once, and calls them only then. */
  check({ isRetry = false } = {}) {
    const { viewport, ratio, disappearRatio, repeat } = this.settings;
    const area = viewport.current?.getClientRects()[0];
    if (!area) {
      if (!isRetry) afterFrame().then(() => this.check({ isRetry: true }));
      return;
    }

    const appeared: ExposeItemState[] = [];
    const gone: ExposeItemState[] = [];
    for (const item of this.#items.values()) {
      const { id } = item.settings;
      const wasVisible = item.isVisible;
      const overlap = getRectOverlapRatio(item.view.getClientRects()[0], area);
      item.isVisible =
        (overlap > 0 && overlap >= ratio) || (wasVisible && overlap > disappearRatio);
      if (item.isVisible) {
        item.ratio = overlap;
        item.isRepeat = this.#exposedIds.has(id);
        if (!item.isRepeat || (repeat && !wasVisible)) appeared.push(item);
        if (item.isRepeat && repeat) this.#repeatIds.add(id);
        this.#exposedIds.add(id);
      } else if (wasVisible) gone.push(item);
    }
    callListeners(appeared.map((item) => () => item.appear()));
    callListeners(gone.map((item) => () => item.disappear()));
  }
}

/** An item from when it comes until it goes. */
class ExposeItemState {
  isVisible = false;
  hasAppeared = false;
  hasDisappeared = false;
  ratio = 0;
  isRepeat = false;

  constructor(
    readonly settings: ExposeItemSettings,
    public view: FragmentInstance,
  ) {}

  appear() {
    this.hasAppeared = true;
    this.settings.onAppear?.(this.#getInfo());
  }

  disappear() {
    this.hasDisappeared = true;
    if (this.hasAppeared) this.settings.onDisappear?.(this.#getInfo());
  }

  #getInfo(): ExposeItemInfo {
    const { id, data } = this.settings;
    return { id, data, ratio: this.ratio, isRepeat: this.isRepeat };
  }
}

/** How much of the item's area lies in the viewport, from 0 to 1. */
function getRectOverlapRatio(item: DOMRect | undefined, viewport: DOMRect) {
  if (!item) return 0;
  const width = Math.min(item.right, viewport.right) - Math.max(item.left, viewport.left);
  const height = Math.min(item.bottom, viewport.bottom) - Math.max(item.top, viewport.top);
  if (width <= 0 || height <= 0) return 0;
  // Not the rectangle's own size, which can be a rounding away: an item in full view gives 1.
  return (width * height) / ((item.right - item.left) * (item.bottom - item.top));
}
