import type { IncomingHttpHeaders } from 'node:http';
import type { Socket } from 'node:net';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { request as send } from 'undici';
import { isStored } from '../src/shell/network/addresses';
import { record, text } from '../src/toolkit/record';
import type { Album, Settings } from './album';
import { failUpstream, Refusal, read } from './requests';
import { setHarmlessType } from './send_file';

class MediaRequest extends record({ url: text('url') }) {}

/**
 * How much a player gets at a time when it asks for all the rest. A video that waits would hold one
 * of the six connections that a browser opens to this server.
 */
const piece = 1024 * 1024;

const toStorage = ['if-range', 'if-none-match', 'if-modified-since'];
const toPage = ['accept-ranges', 'content-length', 'content-range', 'etag', 'last-modified'];

/** The app reads it from there where a browser doesn't tell it the status of a picture. */
async function tellStatus(_request: FastifyRequest, reply: FastifyReply) {
  reply.header('Server-Timing', `status;desc=${reply.statusCode}`);
}

/** Passes on stored pictures and videos, which want headers that no page may send. */
export function addMediaGateway(app: FastifyInstance, { settings }: Album) {
  app.get('/media', { onSend: tellStatus }, async (request, reply) => {
    const { url } = read(MediaRequest, request.query, 'url');
    const { statusCode, headers, body } = await load(url, request, settings);
    if (![200, 206, 304].includes(statusCode)) {
      await body.dump();
      throw new Refusal(Math.max(statusCode, 400), 'The storage gives no such file');
    }

    reply.code(statusCode).headers({
      ...pick(headers, toPage),
      // An address has one content for ever.
      'Cache-Control': 'private, max-age=31536000',
    });
    if (statusCode === 304) return reply.send();
    const type = String(headers['content-type']).replace(/\s*;.*/, '');
    return setHarmlessType(reply, type).send(body);
  });
}

/** Asks the storage, also where it sends the request somewhere else: no other host is to hear it. */
async function load(
  address: string,
  { headers, signal, socket }: FastifyRequest,
  settings: Settings,
) {
  const range = limitRange(headers.range);
  const cookie = headers.cookie?.match(/(?<![^; ])__uus=[^;]+/);
  const sent = {
    ...pick(headers, toStorage),
    ...(range && { range }),
    ...(cookie && { cookie: `${cookie};` }),
    referer: settings.VITE_STORAGE_REFERER,
  };
  let url = address;
  for (let hops = 0; hops < 5; hops += 1) {
    const place = isStored(url, settings.VITE_STORAGE_HOSTS) && locate(url, socket);
    if (!place) throw new Refusal(403, `Nothing is stored at ${url}`);
    const answer = await send(place, { headers: sent, signal }).catch(failUpstream);
    const { location } = answer.headers;
    const isElsewhere = answer.statusCode >= 300 && answer.statusCode < 400 && location;
    if (!isElsewhere) return answer;
    await answer.body.dump();
    url = new URL(String(location), url).href;
  }
  throw new Refusal(502, 'The storage sends the request around');
}

/** Gives players that ask for all the rest a piece of it. They ask again. */
export function limitRange(range?: string) {
  return range?.replace(/^bytes=(\d+)-$/, (open, start) => open + (+start + piece));
}

/**
 * On this machine only the server itself stores files. Older addresses name a port, behind which others
 * may listen by now.
 */
function locate(url: string, { localPort }: Socket) {
  const { hostname, pathname, search } = new URL(url);
  if (!hostname.endsWith('.localhost')) return url;
  const isFile = /^\/(avatars|files)\//.test(pathname);
  return isFile && `http://localhost:${localPort}${pathname}${search}`;
}

function pick(headers: IncomingHttpHeaders, names: string[]) {
  return Object.fromEntries(Object.entries(headers).filter(([name]) => names.includes(name)));
}
