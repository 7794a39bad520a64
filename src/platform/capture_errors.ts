/**
 * Gives every error that nobody has caught to one handler, and the app goes on. React's root and
 * the listener lists report theirs to the window, so they end here as well.
 */
export function captureErrors(onError: (error: unknown) => void) {
  addEventListener('error', (event) => {
    event.preventDefault();
    // Nothing has failed: what was resized while it was measured is measured again.
    if (event.message.startsWith('ResizeObserver loop')) return;
    onError(event.error ?? event.message);
  });
  addEventListener('unhandledrejection', (event) => {
    event.preventDefault();
    onError(event.reason);
  });
}
