/*
 * Loads the article under a host name of its own, then fetches each picture by the address it was
 * given, which shows that the addresses work.
 */
import { expect, test } from 'vitest';
import { openAlbum } from '../test_album';
import { served } from '../vite_plugin.js';

test('an article comes with the addresses of its pictures', async () => {
  const { app } = await openAlbum();
  const url = '/content/api/v1/strema/item/17666474540323656139';
  expect(served.test(url)).toBe(true);
  const { data } = (await app.inject({ url, headers: { host: 'mama.localhost:80' } })).json();
  const pictures = [data.source_info.image, ...data.thumbnails.map(({ url }: typeof data) => url)];
  expect(pictures).toHaveLength(4);
  for (const picture of pictures) {
    expect(picture).toMatch(/^http:\/\/mama\.localhost/);
    expect((await app.inject(picture)).headers['content-type']).toBe('image/svg+xml');
  }
  // Each plain object inherits a property called constructor, so a simple lookup by name would
  // find something here.
  for (const missing of ['api/v1/strema/item/1', 'drawings/constructor.svg']) {
    expect((await app.inject(`/content/${missing}`)).statusCode).toBe(404);
  }
});
