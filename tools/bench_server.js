import { fork } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import sharp from 'sharp';
import { runnerImport } from 'vite';
import { checkFigure } from './check_figure.js';
import { fillAlbum } from './fill_album.js';
import { getMedian } from './get_median.js';

/** @typedef {Awaited<ReturnType<typeof fillAlbum>>[number]} Phone */
/** @typedef {(call: string, query?: Record<string, string>, sent?: object) => Promise<any>} Call */

/** In milliseconds. */
const duration = 10_000;

/**
 * 200 phones read their families' timelines, 20 of them upload photos, and one creates 500 moments.
 * Each also hears what happens in its family. How long do they wait for an answer? It is held against
 * what the slowest one takes for a phone that is alone: the word that a photo is there. One answer of a
 * hundred is left out, since any disk pauses at times. Two cores need 20 times as long, and a server
 * that does nothing else for a second 60 times.
 */
export async function benchServer() {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  const path = join(folder, 'album.db');
  const phones = await fillAlbum(path, 60, 200);
  // In a process of its own, so that it doesn't wait for the phones.
  const server = fork('tools/serve_album.js', { env: { ...process.env, ALBUM_DATA: path } });
  const [url] = await once(server, 'message');
  const photo = await drawPhoto();

  /** @typedef {{ time: number, call: string }} Answer */
  /** @type {Answer[]} */
  let answers = [];
  const calls = await Promise.all(
    phones.map((phone) => connect(url, phone, (time, call) => answers.push({ time, call }))),
  );
  const [first] = /** @type {[Call]} */ (calls);
  await uploadPhotos(first, 'alone', photo, Date.now() + duration / 2);
  const alone = getMedian(
    answers.filter(({ call }) => call.endsWith('/upload/finish')).map(({ time }) => time),
  );
  answers = [];
  const end = Date.now() + duration;
  await Promise.all([
    ...calls.map((call) => readTimeline(call, end)),
    ...calls.slice(0, 20).map((call, i) => uploadPhotos(call, `phone ${i}`, photo, end)),
    ...calls.slice(20, 21).map(async (call) => {
      await sleep(duration / 2);
      await createMoments(call, 'many', 500);
    }),
  ]);
  server.kill();
  await once(server, 'exit');
  rmSync(folder, { recursive: true });
  answers.sort((one, other) => other.time - one.time);
  const slow = /** @type {Answer} */ (answers[Math.floor(answers.length / 100)]);
  checkFigure(
    slow.time / alone,
    30,
    `times as long as a photo takes alone (${alone.toFixed(0)} ms) until the server answers (${slow.call})`,
  );
}

/**
 * Gives what a phone calls the server with.
 * @param {string} url
 * @param {Phone} phone
 * @param {(time: number, call: string) => void} tellTime hears how long each answer has taken
 * @returns {Promise<Call>}
 */
async function connect(url, { familyId, ticket, secret }, tellTime) {
  /** @type {{ module: typeof import('../server/signature') }} */
  const { module } = await runnerImport('server/signature.ts');
  const vcode = String(Math.trunc(Date.now() / 1000));
  const signature = await module.sign(secret, vcode);
  const { body } = await fetch(`${url}/phone/push?ticket=${ticket}`);
  // It ends with the server.
  body?.pipeTo(new WritableStream()).catch(() => {});

  return async (call, query, sent) => {
    const [method, path] = call.split(' ');
    const isFile = sent instanceof Buffer;
    const start = performance.now();
    const answer = await fetch(
      `${url}/api${path}?${new URLSearchParams({ family_id: familyId, ...query })}`,
      {
        method,
        headers: {
          'x-u-qts-wg': ticket,
          'x-u-vcode': vcode,
          'x-u-sign-wg': signature,
          ...(sent && { 'content-type': `application/${isFile ? 'octet-stream' : 'json'}` }),
        },
        body: isFile ? sent : JSON.stringify(sent),
      },
    );
    const { code, message, data } = await answer.json();
    tellTime(performance.now() - start, call);
    if (code !== 0) throw new Error(`"${call}" fails: ${message}`);
    return data;
  };
}

/**
 * Loads a page of 20 moments every two seconds.
 * @param {Call} call
 * @param {number} end
 */
async function readTimeline(call, end) {
  let rank = '';
  while (Date.now() < end) {
    await sleep(Math.random() * 4000);
    const query = { method: rank ? 'up' : 'down', rank, last_his_time: '0' };
    const { items } = await call('GET /1/vog/moment', query);
    rank = items.at(-1).rank;
  }
}

/**
 * @param {Call} call
 * @param {string} name
 * @param {number} count
 */
function createMoments(call, name, count) {
  const moments = Array.from({ length: count }, (_, i) => ({
    client_id: `${name}/${i}`,
    moment_time: Date.now(),
    content: { files: [0, 1, 2].map((index) => ({ index, client_id: `${name}/${i} ${index}` })) },
  }));
  return call('POST /2/vog/moment/precreate/multi', {}, moments);
}

/**
 * @param {Call} call
 * @param {string} name
 * @param {Buffer} photo
 * @param {number} end
 */
async function uploadPhotos(call, name, photo, end) {
  const hash = createHash('sha256').update(photo);
  while (Date.now() < end) {
    const [{ id, family_id }] = await createMoments(call, `${name} ${Date.now()}`, 1);
    const files = [];
    for (const index of [0, 1, 2]) {
      // About as often as a phone's network lets it. What follows a picture's end doesn't matter.
      await sleep(Math.random() * 1000);
      const rest = Buffer.from(`${id} ${index}`);
      const { upload_id } = await call(
        'POST /1/vog/file/upload/pre',
        {},
        {
          space_id: family_id,
          parent_id: id,
          hash: hash.copy().update(rest).digest('hex'),
          size: photo.length + rest.length,
          content_type: 'image/jpeg',
        },
      );
      const file = Buffer.concat([photo, rest]);
      await call('POST /1/vog/file/upload/auth', { upload_id, offset: '0' }, file);
      files.push({ index, ...(await call('POST /1/vog/file/upload/finish', {}, { upload_id })) });
    }
    await call('PATCH /2/vog/moment/finish', { moment_id: id }, { content: { files } });
  }
}

/** With 2 megapixels, and as much to see in it as in those of phones. */
function drawPhoto() {
  const noise = /** @type {const} */ ({ type: 'gaussian', mean: 128, sigma: 40 });
  return sharp({ create: { width: 1600, height: 1200, channels: 3, background: 'grey', noise } })
    .jpeg({ quality: 90 })
    .toBuffer();
}
