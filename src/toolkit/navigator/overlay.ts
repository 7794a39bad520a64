import type { ReactNode } from 'react';
import { ChangeNotifier } from '../../platform/change_notifier';

interface OverlayEntry {
  readonly id: number;
  readonly view: ReactNode;
}

/** Toasts and guides: what lies above all routes and doesn't care for them. */
export class Overlay extends ChangeNotifier<void> {
  #entries: readonly OverlayEntry[] = [];
  #lastId = 0;

  get entries() {
    return this.#entries;
  }

  /** Shows a view until the returned function is called. */
  insert(view: ReactNode) {
    const entry = { id: ++this.#lastId, view };
    this.#entries = [...this.#entries, entry];
    this.notify();
    return () => {
      this.#entries = this.#entries.filter((other) => other !== entry);
      this.notify();
    };
  }
}
