import { useSyncExternalStore } from 'react';

/** A notifier, a store, or whatever else tells of its changes. */
interface Changing {
  subscribe(listener: () => void): () => void;
}

/**
 * Reads a value from something that changes, and renders again when the value is another one. What
 * `read` gives must be the same object as long as nothing has changed.
 */
export function useChanges<Value>(source: Changing, read: () => Value): Value {
  return useSyncExternalStore(source.subscribe, read);
}
