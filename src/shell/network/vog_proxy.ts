import type { HttpInterceptor } from '../../platform/http/http_client';

export const VogProxy = {
  /** The host of a developer's debugging proxy. Clients made while there is one go through it. */
  proxyIp: '',
};

/** Sends the requests of a client through that proxy, by way of the app's own server. */
export function sendThroughProxy(proxyIp: string): HttpInterceptor {
  const prefix = `/proxy/${encodeURIComponent(proxyIp)}/`;
  return {
    request(request) {
      request.baseUrl = prefix + encodeURIComponent(request.baseUrl);
    },
    // Who hears of the failure wants to know the real address.
    error({ request }) {
      if (!request.baseUrl.startsWith(prefix)) return;
      request.baseUrl = decodeURIComponent(request.baseUrl.slice(prefix.length));
    },
  };
}
