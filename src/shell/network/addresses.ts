/** Whether something is stored there: on one of the storage hosts, which are separated by blanks. */
export function isStored(url: string, hosts: string) {
  const isWeb = /^https?:/i.test(url) && URL.canParse(url);
  return isWeb && hosts.split(/\s+/).includes(new URL(url).hostname);
}

/** A server's address from its setting, which may be a path of the app's own origin. */
export function getServerUrl(setting: string, origin: string) {
  return new URL(setting, origin).href.replace(/\/$/, '');
}
