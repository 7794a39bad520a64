import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openAlbum } from './test_album';

/** Where the proxies of all hosts are while a test runs, as port 8888 may be taken. */
let proxyPort = 0;

vi.mock('undici', async (importOriginal) => {
  const undici = await importOriginal<typeof import('undici')>();
  class ProxyAgent extends undici.ProxyAgent {
    constructor(options: { uri: string; proxyTunnel: boolean }) {
      super({ ...options, uri: options.uri.replace(':8888', `:${proxyPort}`) });
    }
  }
  return { ...undici, ProxyAgent };
});

/** Opens a proxy that answers as the test wants, and an album that reaches it. */
async function openProxy(answer: (request: IncomingMessage, response: ServerResponse) => void) {
  const proxy = createServer(answer).listen(0);
  await new Promise((resolve) => proxy.once('listening', resolve));
  onTestFinished(() => void proxy.close());
  proxyPort = (proxy.address() as AddressInfo).port;

  const { app } = await openAlbum({
    VITE_TEST_API_URL: 'http://test.example',
    VITE_PRE_RELEASE_API_URL: 'http://mama.localhost/api',
  });
  const url = await app.listen();
  return (server: string, request: RequestInit = {}) => {
    const path = `/proxy/localhost/${encodeURIComponent(server)}/1/vog/families?name=a%2Fb`;
    return fetch(url + path, request);
  };
}

test("a developer's proxy sees the app's requests as they were, and those to nobody else", async () => {
  const load = await openProxy(async (request, response) => {
    let body = '';
    for await (const piece of request) body += piece;
    response.writeHead(418, { 'X-Seen': `${request.method} ${request.url} ${body}` }).end('{}');
  });
  const send = async (server: string) => {
    const { status, headers } = await load(server, { method: 'POST', body: '{"name":"a"}' });
    return [status, headers.get('x-seen')];
  };

  const seen = '/1/vog/families?name=a%2Fb {"name":"a"}';
  expect(await send('http://test.example')).toEqual([418, `POST http://test.example${seen}`]);
  expect(await send('http://mama.localhost/api')).toEqual([
    418,
    `POST http://localhost/api${seen}`,
  ]);
  expect(await send('http://other.example')).toEqual([403, null]);
});

test.each([
  ['application/json; charset=utf-8', 'application/json'],
  ['application/json, text/html', 'application/json'],
  ['text/html', 'text/plain'],
])('no answer runs as a page of the app: %s', async (type, passedType) => {
  const load = await openProxy((_, response) => {
    response.writeHead(200, { 'Content-Type': type }).end('<script>');
  });
  const { headers } = await load('http://test.example');
  expect(headers.get('content-type')).toMatch(passedType);
  expect(headers.get('content-type')).not.toMatch('html');
  expect(headers.get('x-content-type-options')).toBe('nosniff');
});

test("no picture leads through a proxy, which would see the reader's ticket", async () => {
  const { app } = await openAlbum();
  const { port } = new URL(await app.listen());
  const server = encodeURIComponent(`http://localhost:${port}/api`);
  const picture = `http://storage.localhost:${port}/proxy/localhost/${server}/1`;
  const { status } = await fetch(
    `http://localhost:${port}/media?url=${encodeURIComponent(picture)}`,
  );
  expect(status).toBe(403);
});

test('what is opened as a page does not go through a proxy', async () => {
  const { app } = await openAlbum();
  const url = `/proxy/localhost/${encodeURIComponent('http://localhost/api')}/1`;
  const headers = { 'sec-fetch-site': 'none', 'sec-fetch-dest': 'document' };
  expect(await app.inject({ url, headers })).toMatchObject({ statusCode: 403 });
});
