import { statfsSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { place, takeHeic, takePhoto, takeVideo } from './test_media';
import { openMoments, photo, video } from './test_moments';
import { Turns } from './turns';

vi.mock(import('node:fs'), { spy: true });

const files = [photo('a/2'), video('a/3')];

test('the link of a moment shows it to anybody as it is now, and opens no other file', async () => {
  const { app, mama, join, create, at, edit, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', files, {
    // Early on the next day for the family.
    moment_time: Date.UTC(2001, 8, 8, 22),
    content: { text: '<script>"米"', files },
  });
  const other = await create(mama, 'a/4', [photo('a/5')]);
  const [first, film, cover] = [
    await upload(mama, card, await takePhoto()),
    await upload(mama, card, await takeVideo()),
    await upload(mama, card, await takeHeic()),
  ];
  const foreign = await upload(mama, other, await takePhoto());
  await finish(mama, other, [{ index: 0, fid: foreign }]);
  await finish(mama, card, [
    { index: 0, fid: first },
    { index: 1, fid: film, poster_fid: cover },
  ]);

  const answer = await mama.call('POST moment/share', at(card));
  expect(answer).toMatchObject({ status: 200, code: 0 });
  const url: string = answer.data.moment_share_url;
  const friend = await join('13800000002', 'friend');
  expect((await friend.call('POST moment/share', at(card))).data.moment_share_url).toBe(url);

  const open = (address = url, site = 'cross-site') =>
    app.inject({ url: address, headers: { 'sec-fetch-site': site } });
  const load = async (fid: string) => (await open(`${url}/${fid}`, 'same-origin')).statusCode;
  const page = await open();
  expect(page.statusCode).toBe(200);
  expect(page.body).toContain('&#60;script&#62;&#34;米&#34;');
  expect(page.body).toContain('2001年9月9日');
  expect(page.body).not.toMatch(/<script|小米|妈妈/);
  for (const fid of [first, film, cover]) {
    expect(page.body).toContain(`${new URL(url).pathname}/${fid}`);
    expect(await load(fid)).toBe(200);
  }
  expect(await load(foreign)).toBe(404);

  // Another photo is still to come, so the removed one lies there yet.
  await edit(mama, card, [{ index: 1 }, photo('a/6')]);
  expect((await open()).body).not.toContain(first);
  expect([await load(first), await load(film)]).toEqual([404, 200]);

  await mama.call('DELETE moment', at(card));
  const deleted = await open();
  expect(deleted.statusCode).toBe(404);
  expect(deleted.body).toContain('已删除');
  expect(await load(film)).toBe(404);
});

test('a browser that has a shared file asks whether it is still there', async () => {
  const { app, mama, create, at, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', [photo('a/2')]);
  const fid = await upload(mama, card, await takePhoto());
  await finish(mama, card, [{ index: 0, fid }]);
  const { data } = await mama.call('POST moment/share', at(card));
  const url = `${data.moment_share_url}/${fid}`;
  const { headers } = await app.inject(url);
  expect(headers['cache-control']).toContain('no-cache');
  const again = () => app.inject({ url, headers: { 'if-none-match': String(headers.etag) } });
  expect(await again()).toMatchObject({ statusCode: 304, body: '' });
  await mama.call('DELETE moment', at(card));
  expect(await again()).toMatchObject({ statusCode: 404 });
});

test.each([
  ['a photo', photo('a/2'), takePhoto, 'image/jpeg'],
  ['a photo of an iPhone', photo('a/2'), takeHeic, 'image/heic'],
  ['a video', video('a/2'), takeVideo, 'video/mp4'],
])('strangers see %s, and not where it was taken', async (_, media, take, type) => {
  const { app, mama, create, at, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', [media]);
  const content = await take();
  expect(content.includes(place)).toBe(true);
  const turns = vi.spyOn(Turns.prototype, 'take');
  const fid = await upload(mama, card, content, type);
  const poster_fid = await upload(mama, card, await takePhoto());
  await finish(mama, card, [{ index: 0, fid, poster_fid }]);
  const { data } = await mama.call('POST moment/share', at(card));
  const uploads = new Set(turns.mock.contexts);
  turns.mockClear();
  for (const query of ['', '?width=640']) {
    const answer = await app.inject(`${data.moment_share_url}/${fid}${query}`);
    expect(answer).toMatchObject({ statusCode: 200, headers: { 'content-type': type } });
    expect(answer.rawPayload.includes(place)).toBe(false);
  }
  // Slow files hold up only the links of whoever has published them, and no uploads.
  expect(new Set(turns.mock.calls.map(([who]) => who))).toEqual(new Set([mama.account.uid]));
  expect(turns.mock.contexts.filter((each) => uploads.has(each))).toEqual([]);
});

test('strangers see a video once there is room for its copy, and not several at once', async () => {
  const { app, mama, create, at, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', [video('a/2'), video('a/3')]);
  const poster_fid = await upload(mama, card, await takePhoto());
  const films = [await takeVideo(), await takeVideo({}, 2)];
  const fids = [];
  for (const film of films) fids.push(await upload(mama, card, film, 'video/mp4'));
  await finish(
    mama,
    card,
    fids.map((fid, index) => ({ index, fid, poster_fid })),
  );
  const { data } = await mama.call('POST moment/share', at(card));
  const load = async (fid: string) =>
    (await app.inject(`${data.moment_share_url}/${fid}`)).statusCode;

  const room = 100 * 2 ** 20 + Math.max(...films.map(({ length }) => length));
  vi.mocked(statfsSync).mockReturnValue({ ...statfsSync('.'), bavail: room, bsize: 1 });
  expect((await Promise.all(fids.map(load))).sort()).toEqual([200, 507]);
  vi.mocked(statfsSync).mockReset();
  expect(await Promise.all(fids.map(load))).toEqual([200, 200]);
});

/** Twenty frames of a megabyte each, which all lie at the same place. */
async function forgeVideo() {
  const size = 2 ** 20;
  const film = Buffer.concat([await takeVideo({ fastStart: 'in-memory' }, 20), Buffer.alloc(size)]);
  film.writeUInt32BE(size, film.indexOf('stsz') + 8);
  const places = film.indexOf('stco') + 12;
  return film.fill(0, places, places + 20 * 4);
}

test.each([
  ['is no video', async () => 'film'],
  ['would grow as a copy', forgeVideo],
])('what %s is left out for strangers', async (_, take) => {
  const { app, mama, create, at, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', [video('a/2'), photo('a/3')]);
  const film = await upload(mama, card, await take(), 'video/mp4');
  const picture = await upload(mama, card, 'picture');
  await finish(mama, card, [
    { index: 0, fid: film, poster_fid: picture },
    { index: 1, fid: picture },
  ]);
  const { data } = await mama.call('POST moment/share', at(card));
  for (const fid of [film, picture]) {
    expect(await app.inject(`${data.moment_share_url}/${fid}`)).toMatchObject({ statusCode: 404 });
  }
  expect((await app.inject(data.moment_share_url)).body).not.toContain('<video');
});

/** A picture whose tags lie behind much that begins as they do, so that to find them takes seconds. */
async function forgeHeic() {
  const picture = await takeHeic();
  const tags = Buffer.alloc(10_000);
  picture.copy(tags, 4, 622, 824);
  const other = Buffer.from(tags.subarray(4)).fill(1, 9900);
  const before = Buffer.concat([...Array(8).fill(other), Buffer.alloc(1e6)]);
  const head = Buffer.from('____mdat');
  head.writeUInt32BE(head.length + before.length + tags.length);
  // Where the tags lie, and how long they are.
  picture.writeUInt32BE(picture.length + head.length + before.length, 165);
  picture.writeUInt32BE(tags.length, 175);
  return Buffer.concat([picture, head, before, tags]);
}

test('nobody waits for a picture that takes long to copy', async () => {
  const { app, mama, create, at, finish, upload } = await openMoments();
  const card = await create(mama, 'a/1', [photo('a/2')]);
  const fid = await upload(mama, card, await forgeHeic(), 'image/heic');
  await finish(mama, card, [{ index: 0, fid }]);
  const { data } = await mama.call('POST moment/share', at(card));
  let turns = 0;
  const timer = setInterval(() => (turns += 1), 10);
  await app.inject(`${data.moment_share_url}/${fid}`);
  clearInterval(timer);
  expect(turns).toBeGreaterThan(50);
});

test('only members share a moment, and only one that is whole', async () => {
  const { mama, openPhone, create, at } = await openMoments();
  const share = async (card: typeof whole, phone = mama) =>
    (await phone.call('POST moment/share', at(card))).code;
  const whole = await create(mama, 'a/1', [], { content: { text: 'a', files: [] } });
  expect(await share(whole, await openPhone('13800000002'))).toBe(403);
  expect(await share(await create(mama, 'a/2', [photo('a/3')]))).toBe(409);
  expect(await share({ ...whole, id: 'nothing' })).toBe(404);
  expect(await share(whole)).toBe(0);
  await mama.call('DELETE moment', at(whole));
  expect(await share(whole)).toBe(409);
});
