/**
 * Imports code that loads when it is needed, and tries once more if that fails: WebKit remembers each
 * module that it could not preload, and refuses to import it until it is fetched in another way.
 */
export async function loadCode<Code>(load: () => Promise<Code>) {
  try {
    return await load();
  } catch {
    const preloads = document.querySelectorAll<HTMLLinkElement>('link[rel="modulepreload"]');
    await Promise.allSettled(Array.from(preloads, ({ href }) => fetch(href)));
    return load();
  }
}
