import { parseUrl } from '../../platform/parse_url';

/** Whether something is stored there: on one of the storage hosts, which are separated by blanks. */
export function isStored(url: string, hosts: string) {
  const address = /^https?:/i.test(url) ? parseUrl(url) : undefined;
  return address !== undefined && hosts.split(/\s+/).includes(address.hostname);
}

/** A server's address from its setting, which may be a path of the app's own origin. */
export function getServerUrl(setting: string, origin: string) {
  return new URL(setting, origin).href.replace(/\/$/, '');
}
