import { expect, test } from 'vitest';
import { FeedItem } from '../src/moments/feed_item';
import { Database } from './database';
import { getTestPath, openAlbum } from './test_album';
import { openMoments, photo, showMedias, video } from './test_moments';

test('a moment is whole once all its files are there, and nothing undoes that', async () => {
  const { mama, family, create, finish, load, upload } = await openMoments();
  const card = await create(mama, 'a/1', [photo('a/2'), video('a/3')]);
  const other = await create(mama, 'a/4', [photo('a/5')]);
  expect(card).toMatchObject({
    ...family,
    status: 2,
    publish_time: 1e12,
    content: '',
    thumbnails: [
      { index: 0, src_file_type: 1, client_id: 'a/2' },
      { index: 1, src_file_type: 3, client_id: 'a/3' },
    ],
    videos: [],
    source_info: { id: mama.account.uid, name: '妈妈', image: 'assets/avatar/mother.png' },
  });

  const fid = await upload(mama, card, 'photo');
  const [film, poster] = [await upload(mama, card, 'film'), await upload(mama, card, 'poster')];
  const foreign = await upload(mama, other, 'foreign');
  await finish(mama, card, [
    { index: 0, fid: foreign },
    { index: 1, fid: film },
  ]);
  expect(await load(card)).toMatchObject({ status: 2, videos: [{ index: 1, fid: film }] });
  const files = [
    { index: 0, fid },
    { index: 1, poster_fid: poster },
    { index: 7, fid },
  ];
  const { data: whole } = await finish(mama, card, files);
  expect(whole).toMatchObject({
    status: 1,
    thumbnails: [
      { fid, format: 'image/png', size: 5, url: expect.stringContaining(fid) },
      { fid: poster, url: expect.stringContaining(poster) },
    ],
    videos: [{ index: 1, fid: film, size: 4, play_url: expect.stringContaining(film) }],
  });
  expect(FeedItem.fromJson(whole)).toMatchObject({ familyId: family.family_id, rank: card.rank });

  const again = [
    { index: 0, fid: film },
    { index: 0, fid: null },
    { index: 1, gone: true },
  ];
  for (const file of again) expect((await finish(mama, card, [file])).data).toEqual(whole);
  expect(await load(card)).toEqual(whole);
});

test('a moment that is sent again is no second one, and takes the new content while it may', async () => {
  const { mama, family, join, create, edit, finish, upload } = await openMoments();
  const first = await create(mama, 'a/1', [photo('a/2'), photo('a/3')]);
  const content = { text: 'later', files: [photo('a/3'), photo('a/4')] };
  const next = await create(mama, 'a/1', [], { moment_time: 2e12, content });
  expect(next).toMatchObject({ id: first.id, status: 2, publish_time: 2e12, content: 'later' });
  expect(showMedias(next)).toEqual(['1: a/3', '2: a/4']);
  expect(BigInt(next.rank)).toBeGreaterThan(BigInt(first.rank));
  // Whoever may not edit it can't do so by this call either.
  const oma = await join('13800000002', 'grandma');
  expect(await create(oma, 'a/1')).toEqual(next);

  const { data: filled } = await finish(mama, next, [
    { index: 1, fid: await upload(mama, next, '1') },
  ]);
  expect(await create(mama, 'a/1')).toEqual(filled);
  const { data: edited } = await edit(mama, await create(mama, 'a/5', [photo('a/6')]), []);
  expect(await create(mama, 'a/5', [photo('a/6')])).toEqual(edited);

  await mama.call('DELETE moment', { ...family, moment_id: first.id });
  expect((await create(mama, 'a/1')).id).not.toBe(first.id);
});

test('two parents edit a moment at once, and no photo takes the place of another', async () => {
  const { mama, join, create, edit, finish, load, upload } = await openMoments();
  const papa = await join('13800000002', 'father');
  const card = await create(mama, 'a/1', [photo('a/2'), photo('a/3'), photo('a/4')]);
  const [first, second, third] = [{ index: 0, fid: null }, { index: 1 }, { index: 2, fid: '' }];
  const fid = await upload(mama, card, 'first');
  await finish(mama, card, [{ index: 0, fid }]);

  // Each has the card as it was. The phones count the new indexes by themselves, and alike.
  const added = { ...photo('b/1'), index: 3 };
  await edit(papa, card, [added, third, first], 'papa');
  const { data } = await edit(mama, card, [first, second, third, { ...photo('a/5'), index: 3 }]);
  expect(showMedias(data)).toEqual(['0: a/2', '2: a/4', '4: a/5']);
  expect(data).toMatchObject({ content: 'papa', rank: card.rank });
  // An answer that got lost.
  const { data: again } = await edit(papa, card, [third, { ...photo('a/5'), index: 3 }]);
  expect(showMedias(again)).toEqual(['2: a/4', '4: a/5']);

  // The removed photo's file goes once nobody waits for one with the same content.
  const same = await upload(mama, card, 'first');
  const files = [
    { index: 2, fid: same },
    { index: 4, gone: true },
  ];
  expect((await finish(mama, card, files)).data).toMatchObject({
    status: 1,
    thumbnails: [{ fid }],
  });
  const { data: empty } = await edit(mama, card, [], '', 2e12);
  expect(empty).toMatchObject({ status: 1, publish_time: 2e12, content: '', thumbnails: [] });
  expect(BigInt(empty.rank)).toBeGreaterThan(BigInt(card.rank));
  expect(await load(card)).toEqual(empty);
  expect(await upload(mama, card, 'first')).not.toBe(fid);
});

test('whoever names what they have seen undoes nothing that came later', async () => {
  const { mama, join, create, at, edit, finish, load, upload } = await openMoments();
  const papa = await join('13800000002', 'father');
  const card = await create(mama, 'a/1', [photo('a/2')]);
  await finish(mama, card, [{ index: 0, fid: await upload(mama, card, '1') }]);
  const seen = { ...at(card), revision: card.revision };
  const { data: later } = await edit(papa, card, [{ index: 0 }, photo('b/1')]);
  const content = { text: '', files: [] };
  for (const call of ['PATCH moment/edit', 'DELETE moment']) {
    expect(await mama.call(call, seen, { content })).toMatchObject({ code: 409 });
  }
  expect(await load(card)).toEqual(later);
  const now = { ...at(card), revision: later.revision };
  // A file that has come meanwhile is no reason.
  await finish(papa, card, [{ index: 1, fid: await upload(papa, card, '2') }]);
  expect(await mama.call('PATCH moment/edit', now, { content })).toMatchObject({ code: 0 });
});

test('what the phones have lost keeps nobody waiting', async () => {
  const { mama, create, finish } = await openMoments();
  const gone = [{ index: 0, gone: true }];
  const card = await create(mama, 'a/1', [photo('a/2'), photo('a/3')]);
  expect((await finish(mama, card, gone)).data).toMatchObject({ status: 2 });
  expect((await finish(mama, card, [{ index: 1, gone: true }])).data).toMatchObject({ status: 0 });
  const content = { text: 'a', files: [photo('a/5')] };
  const written = await create(mama, 'a/4', [], { content });
  expect((await finish(mama, written, gone)).data).toMatchObject({ status: 1, content: 'a' });
});

test('a phone that stops its backup takes back only what it was still to bring', async () => {
  const { mama, family, create, edit, finish, load, upload } = await openMoments();
  const own = await create(mama, 'a/1', [photo('a/2')]);
  const lost = await create(mama, 'a/3', [], { content: { text: 'a', files: [photo('a/4')] } });
  const whole = await create(mama, 'b/1', [photo('b/2')]);
  await finish(mama, whole, [{ index: 0, fid: await upload(mama, whole, '1') }]);
  await edit(mama, whole, [{ index: 0 }, photo('a/5'), photo('ab/1')]);

  const written = await create(mama, 'a/6', [], { content: { text: 'a', files: [] } });
  await edit(mama, written, [photo('a/7')]);

  const ids = [own.id, 'a/3', whole.id, written.id, 'a/99'];
  const query = { ...family, client_id: 'a' };
  const { data } = await mama.call('DELETE moment/multi/del', query, ids);
  const [, , shared, text] = data;
  expect([shared, text].map(showMedias)).toEqual([['0: b/2', '2: ab/1'], []]);
  expect(text).toMatchObject({ status: 1, content: 'a' });
  expect(data).toMatchObject([{ status: 0 }, { status: 0 }, {}, {}]);
  expect(data).toEqual(await Promise.all([own, lost, whole, written].map(load)));
  // Whoever has missed the answer asks again. Each moment is told once.
  const again = await mama.call('DELETE moment/multi/del', query, [...ids, ...ids]);
  expect(again.data).toEqual(data);

  // The next phone with the data of the one that has added this.
  const next = { ...family, client_id: 'c', phone_ids: 'ab,c' };
  const { data: left } = await mama.call('DELETE moment/multi/del', next, [whole.id]);
  expect(left.map(showMedias)).toEqual([['0: b/2']]);

  const long = ['a'.repeat(201)];
  expect(await mama.call('DELETE moment/multi/del', query, long)).toMatchObject({ code: 400 });
});

const publication = 'POST /2/vog/moment/precreate/multi';
const publish = (client_id: string) => ({
  client_id,
  moment_time: 1e12,
  content: { text: client_id, files: [photo(`${client_id}/photo`)] },
  once: true,
});

test('a publication that its phone has given up is never made, however late it comes', async () => {
  const { mama, family, create, load } = await openMoments();
  const known = await create(mama, 'a/1', [], publish('a/1'));
  const query = { ...family, client_id: 'a' };
  const { data } = await mama.call('DELETE moment/multi/del', query, ['a/1', 'a/2']);
  expect(data).toMatchObject([{ id: known.id, status: 0 }]);
  expect(data).toEqual([await load(known)]);

  for (const late of ['a/1', 'a/2']) {
    const sent = [publish('a/3'), publish(late)];
    expect(await mama.call(publication, family, sent)).toMatchObject({ status: 410, code: 410 });
  }
  expect((await mama.call('GET moment', { ...family, method: 'down' })).data.items).toEqual([]);
  // Older apps publish again under the same names.
  const again = [publish('a/3'), { ...publish('a/1'), once: undefined }];
  expect((await mama.call(publication, family, again)).data).toMatchObject([
    { content: 'a/3' },
    { content: 'a/1', status: 2 },
  ]);
});

test('what an edit has brought outlives the publication that is given up', async () => {
  const { mama, family, join, create, edit, load } = await openMoments();
  const papa = await join('13800000002', 'father');
  const card = await create(mama, 'a/1', [], publish('a/1'));
  await edit(papa, card, [{ index: 0 }, photo('b/1')], 'papa');
  const { data: edited } = await edit(mama, card, [photo('a/2'), { index: 1 }, { index: 0 }]);
  expect(showMedias(edited)).toEqual(['2: a/2', '1: b/1', '0: a/1/photo']);
  expect(await create(mama, 'a/1', [], publish('a/1'))).toEqual(edited);

  const withdraw = async (id: string) =>
    (await mama.call('DELETE moment/multi/del', { ...family, client_id: 'a' }, [id])).data;
  // The mother has published the same photos again meanwhile.
  const next = await create(mama, 'a/3', [], publish('a/3'));
  const left = await withdraw('a/1');
  expect(left).toEqual([await load(card)]);
  expect(left).toMatchObject([{ id: card.id, content: 'papa' }]);
  expect(left.map(showMedias)).toEqual([['2: a/2', '1: b/1']]);
  expect(await load(next)).toEqual(next);
  expect((await withdraw(card.id)).map(showMedias)).toEqual([['1: b/1']]);
});

test('data of an older server, where names were used twice, takes publications of one name each', async () => {
  const path = getTestPath('album.db');
  const { mama, family, create, at, load } = await openMoments(path);
  const publishAndDelete = async () => {
    const card = await create(mama, 'a/1');
    await mama.call('DELETE moment', at(card));
    return card.id;
  };
  const deleted = [await publishAndDelete(), await publishAndDelete()];
  const older = new Database(path);
  older.run('DROP TABLE withdrawn');
  older.run('DROP INDEX moments_by_name');
  older.run('ALTER TABLE commands DROP COLUMN phone_id');
  older.get('PRAGMA user_version = 0');
  older.close();

  const call = (await openAlbum({}, path)).signCalls(mama.credentials);
  const { data } = await call(publication, family, [publish('a/1'), publish('a/2')]);
  expect(data).toMatchObject([{ status: 0, content: '' }, { content: 'a/2' }]);
  expect(deleted).toContain(data[0].id);
  expect(await load(data[0])).toEqual(data[0]);
});

test('a deleted moment stays known, without what was in it', async () => {
  const { mama, family, create, at, finish, edit, load, upload } = await openMoments();
  const content = { text: 'a', files: [photo('a/2')] };
  const card = await create(mama, 'a/1', [], { content });
  const fid = await upload(mama, card, '1');
  const remove = () => mama.call('DELETE moment', at(card));
  expect(await remove()).toMatchObject({ status: 200, code: 0, data: {} });
  expect(await remove()).toMatchObject({ code: 0 });
  const nothing = { ...family, moment_id: 'nothing' };
  expect(await mama.call('DELETE moment', nothing)).toMatchObject({ code: 0 });
  expect(await mama.call('GET moment/detail', nothing)).toMatchObject({ code: 404 });

  const deleted = { id: card.id, status: 0, content: '', thumbnails: [], videos: [] };
  expect(await load(card)).toMatchObject(deleted);
  expect((await finish(mama, card, [{ index: 0, fid }])).data).toMatchObject(deleted);
  expect(await edit(mama, card, [photo('a/3')])).toMatchObject({ code: 410 });
  const { data } = await mama.call('POST moment/multi/get', {}, [at(card), nothing, at(card)]);
  expect(data).toEqual([await load(card), null, await load(card)]);
});

const [reading, publishing, changing] = [
  ['GET moment', 'GET moment/detail', 'GET moment/check', 'GET moment/command'],
  ['POST /2/vog/moment/precreate/multi'],
  ['PATCH moment/edit', 'PATCH /2/vog/moment/finish', 'DELETE moment'],
];

test.each([
  ['stranger', [], [...reading, ...publishing, ...changing, 'POST moment/multi/get']],
  ['friend', reading, [...publishing, ...changing]],
  ['grandma', [...reading, ...publishing, 'POST moment/multi/get'], changing],
  ['father', [...reading, ...publishing, ...changing], []],
])('a %s may do with the moment of another what the role allows', async (role, may, mayNot) => {
  const { mama, join, openPhone, create, at, load } = await openMoments();
  const card = await create(mama, 'a/1', [photo('a/2')]);
  const phone = await (role === 'stranger' ? openPhone('13800000002') : join('13800000002', role));
  const ask = async (call: string) => {
    const moment = { moment_time: 1, client_id: 'b/1', content: { files: [photo('a/2')] } };
    const list = call.includes('get') ? [at(card)] : [moment];
    const query = { ...at(card), method: 'down', client_id: 'a' };
    return (await phone.call(call, query, call.includes('multi') ? list : moment)).code;
  };
  for (const call of mayNot) expect([call, await ask(call)]).toEqual([call, 403]);
  expect(await load(card)).toEqual(card);
  for (const call of may) expect([call, await ask(call)]).toEqual([call, 0]);
});

const moment = { client_id: 'a/1', moment_time: 1, content: { files: [photo('a/2')] } };
const withFiles = (files: unknown) => ({ ...moment, content: { files } });

test.each([
  ['no list', moment],
  ['23,000 moments', Array(23_000).fill(moment)],
  ['one name for two moments', [moment, moment]],
  ['no time', [{ ...moment, moment_time: undefined }]],
  ['a broken time', [{ ...moment, moment_time: 1.5 }]],
  ['a time that no rank can hold', [{ ...moment, moment_time: 9e12 }]],
  ['no name for the moment', [{ ...moment, client_id: '' }]],
  ['no name for a photo', [withFiles([{ index: 0 }])]],
  ['a photo that is null', [withFiles([null])]],
  ['too many photos', [withFiles(Array(501).fill(photo('a')))]],
  ['no photos', [withFiles(undefined)]],
  ['a novel', [{ ...moment, content: { text: '米'.repeat(100_001), files: [] } }]],
  ['a moment that is fine, and one that is not', [moment, { ...moment, client_id: 1 }]],
])('nothing is created from %s', async (_, sent) => {
  const { mama, family } = await openMoments();
  const answer = await mama.call('POST /2/vog/moment/precreate/multi', family, sent);
  expect(answer).toMatchObject({ status: 400, code: 400 });
  const { data } = await mama.call('GET moment', { ...family, method: 'down' });
  expect(data).toMatchObject({ items: [], clean_cache: true });
});
