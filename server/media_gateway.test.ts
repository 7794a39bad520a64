import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { openAlbum } from './test_album';

/** A storage that answers as the test wants, with what loads from it through the gateway. */
async function openStorage(answer: (request: IncomingMessage, response: ServerResponse) => void) {
  const storage = createServer(answer).listen(0, '127.0.0.1');
  await new Promise((resolve) => storage.once('listening', resolve));
  onTestFinished(() => void storage.close());
  const url = `http://127.0.0.1:${(storage.address() as AddressInfo).port}/1.jpg?width=100`;

  const { app } = await openAlbum({ VITE_STORAGE_HOSTS: 'storage.localhost 127.0.0.1' });
  return (headers = {}) => app.inject({ url: '/media', query: { url }, headers });
}

test('a stored file is asked for in the name of the account, and a part of it comes back', async () => {
  let asked: IncomingMessage | undefined;
  const load = await openStorage((request, response) => {
    asked = request;
    response.writeHead(206, {
      'Content-Type': 'video/mp4',
      'Content-Range': 'bytes 0-1/9',
      'Set-Cookie': 'a=b',
    });
    response.end('ab');
  });

  await load({ range: 'bytes=5-' });
  expect(asked?.headers.range).toBe('bytes=5-1048581');
  const answer = await load({ cookie: 'x=1; __uus=to+ken=; y=2', range: 'bytes=0-1' });

  expect(asked?.url).toBe('/1.jpg?width=100');
  expect(asked?.headers).toMatchObject({
    cookie: '__uus=to+ken=;',
    referer: 'http://album.localhost/',
    range: 'bytes=0-1',
  });
  expect(answer).toMatchObject({ statusCode: 206, body: 'ab' });
  expect(answer.headers).toMatchObject({
    'content-type': 'video/mp4',
    'content-range': 'bytes 0-1/9',
    'cache-control': expect.stringContaining('private'),
  });
  expect(answer.headers).not.toHaveProperty('set-cookie');
});

test.each(['text/html', 'image/svg+xml', 'image/jpeg, text/html', undefined])(
  "what could run on the app's origin comes as a download: %s",
  async (type) => {
    const load = await openStorage((_, response) => {
      if (type) response.setHeader('Content-Type', type);
      response.end('<script>');
    });
    expect((await load()).headers).toMatchObject({
      'content-type': 'application/octet-stream',
      'content-disposition': 'attachment',
      'x-content-type-options': 'nosniff',
    });
  },
);

test('a redirect is followed to a storage host and nowhere else', async () => {
  const asked: unknown[] = [];
  const load = await openStorage(({ url }, response) => {
    asked.push(url);
    const location = url === '/2.jpg' ? 'http://localhost:1/' : '/2.jpg';
    response.writeHead(302, { Location: location }).end();
  });
  expect(await load()).toMatchObject({ statusCode: 403 });
  expect(asked).toEqual(['/1.jpg?width=100', '/2.jpg']);
});

test.each([304, 404])('the storage answers %i, and so does the gateway', async (status) => {
  const load = await openStorage((_, response) => void response.writeHead(status).end());
  expect(await load()).toMatchObject({
    statusCode: status,
    headers: { 'server-timing': `status;desc=${status}` },
  });
});

test('no address sends the gateway to itself', async () => {
  const { app } = await openAlbum();
  const address = await app.listen();
  const url = `http://storage.localhost:${new URL(address).port}/media`;
  expect(await fetch(`${address}/media?url=${url}`)).toMatchObject({ status: 403 });
});

test.each([
  ['http://127.0.0.1:1/', 502],
  ['http://127.0.0.1@localhost/', 403],
  ['1.jpg', 403],
])('there is nothing to load from %s', async (url, status) => {
  const { app } = await openAlbum({ VITE_STORAGE_HOSTS: '127.0.0.1' });
  expect(await app.inject({ url: '/media', query: { url } })).toMatchObject({ statusCode: status });
});
