import type { IncomingHttpHeaders } from 'node:http';
import type { Readable } from 'node:stream';
import type { FastifyInstance } from 'fastify';
import { ProxyAgent, request as send } from 'undici';
import { getServerUrl } from '../src/shell/network/addresses';
import type { Album } from './album';
import { failUpstream, getOrigin, Refusal, toReachable } from './requests';

/** Headers that concern one connection and not the request. */
const ofConnection = ['connection', 'expect', 'host', 'keep-alive', 'transfer-encoding', 'upgrade'];

/**
 * Sends the app's requests through a developer's debugging proxy, which a page can't choose itself:
 * /proxy/<the proxy's host>/<the encoded address of the app's server>/<the path there>.
 */
export function addDeveloperProxy(app: FastifyInstance, { settings }: Album) {
  const { VITE_API_URL, VITE_TEST_API_URL, VITE_PRE_RELEASE_API_URL } = settings;
  /** The way to the proxy that was asked for last. */
  let last: { readonly proxy: string; readonly agent: ProxyAgent } | undefined;

  // Bodies pass as they come.
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', (_request, body, done) => done(null, body));

  app.all<{ Params: { proxy: string; server: string } }>(
    '/proxy/:proxy/:server/*',
    async (request, reply) => {
      const { proxy, server } = request.params;
      const { 'sec-fetch-dest': destination = 'empty' } = request.headers;
      if (destination !== 'empty') throw new Refusal(403, 'Only the app itself may ask here');
      const servers = [VITE_API_URL, VITE_TEST_API_URL, VITE_PRE_RELEASE_API_URL].map((url) =>
        getServerUrl(url, getOrigin(request)),
      );
      if (!servers.includes(server)) throw new Refusal(403, `${server} is no server of the app`);
      if (!/^[\w.-]+$/.test(proxy)) throw new Refusal(400, `${proxy} is no host`);
      if (last?.proxy !== proxy) {
        void last?.agent.close();
        const uri = `http://${proxy}:8888`;
        last = { proxy, agent: new ProxyAgent({ uri, proxyTunnel: false }) };
      }

      const path = request.url.split('/').slice(4).join('/');
      const answer = await send(toReachable(`${server}/${path}`), {
        dispatcher: last.agent,
        method: request.method as 'GET',
        headers: withoutConnection(request.headers),
        body: request.body as Readable | undefined,
      }).catch(failUpstream);
      const isJson = /[/+]json\b/i.test(String(answer.headers['content-type']));
      return reply
        .code(answer.statusCode)
        .headers({
          ...withoutConnection(answer.headers),
          // Not every browser tells what it asks for, and no answer may run as a page of the app.
          'content-type': isJson ? 'application/json' : 'text/plain',
          'x-content-type-options': 'nosniff',
        })
        .send(answer.body);
    },
  );
}

function withoutConnection(headers: IncomingHttpHeaders) {
  return Object.fromEntries(
    Object.entries(headers).filter(([name]) => !ofConnection.includes(name)),
  );
}
