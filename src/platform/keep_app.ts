/** Has the phone keep the app's files, so that it also starts without a network. */
export async function keepApp() {
  // The phone in the browser needs the server itself.
  if (import.meta.env.DEV || parent !== window) return;
  // Not every web view has such workers.
  await navigator.serviceWorker?.register('/keep_app.js').catch(console.info);
}
