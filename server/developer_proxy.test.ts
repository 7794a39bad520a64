import { createServer } from 'node:http';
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

test("a developer's proxy sees the app's requests as they were, and those to nobody else", async () => {
  const proxy = createServer(async (request, response) => {
    let body = '';
    for await (const piece of request) body += piece;
    response.writeHead(418, { 'X-Seen': `${request.method} ${request.url} ${body}` }).end('{}');
  }).listen(0);
  await new Promise((resolve) => proxy.once('listening', resolve));
  onTestFinished(() => void proxy.close());
  proxyPort = (proxy.address() as AddressInfo).port;

  const { app } = await openAlbum({
    VITE_TEST_API_URL: 'http://test.example',
    VITE_PRE_RELEASE_API_URL: 'http://mama.localhost/api',
  });
  const url = await app.listen();
  const send = async (server: string) => {
    const path = `/proxy/localhost/${encodeURIComponent(server)}/1/vog/families?name=a%2Fb`;
    const { status, headers } = await fetch(url + path, { method: 'POST', body: '{"name":"a"}' });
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
