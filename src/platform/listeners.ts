/** Adds a listener and gives the function that takes it away again. */
export function addListener<Listener>(listeners: Listener[], listener: Listener) {
  listeners.push(listener);
  return () => removeListener(listeners, listener);
}

/** Takes a listener away, once if it was added several times. */
export function removeListener<Listener>(listeners: Listener[], listener: Listener) {
  const index = listeners.indexOf(listener);
  if (index >= 0) listeners.splice(index, 1);
}

/**
 * Calls every listener of the list as it is now, whatever they add or remove meanwhile. An error
 * of one is reported, and the others still hear.
 */
export function callListeners<Args extends unknown[]>(
  listeners: readonly ((...args: Args) => void)[],
  ...args: Args
) {
  for (const listener of [...listeners]) {
    try {
      listener(...args);
    } catch (error) {
      reportError(error);
    }
  }
}
