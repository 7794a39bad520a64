import { createHash } from 'node:crypto';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { Random } from '../../phone/gallery/random';
import { Database } from '../../server/database';
import { serveSources } from '../serve_sources.js';
import { checkData } from '../soak/check_album';
import { Disk } from '../soak/disk';
import { Servers } from '../soak/servers';
import { Phone } from './phone';
import { Way } from './way';

type UploadSteps = typeof import('../../journeys/upload_steps');
type FamilySteps = typeof import('../../journeys/family_steps');
type Media = Awaited<ReturnType<UploadSteps['findMedias']>>[number];

interface Storm {
  readonly seed: number;
  readonly photos: number;
  readonly videos: number;
  /** How often each trouble comes. */
  readonly rounds: number;
  /** Within which everything begins, in milliseconds. */
  readonly duration: number;
}

interface Moment {
  readonly familyId: string;
  readonly medias: readonly Media[];
  /** Whether it has to reach the family. */
  isPublished: boolean;
}

/**
 * A phone backs up photos for two families while app, server, network, disk and account fail it at
 * random moments. Gives whatever is wrong in the end, and what has happened.
 */
export async function play({ seed, photos, videos, rounds, duration }: Storm) {
  const random = new Random(seed);
  const start = Date.now();
  const log: string[] = [];
  const note = (text: string) => log.push(`${String(Date.now() - start).padStart(6)} ${text}`);
  const faults: string[] = [];
  const folder = mkdtempSync(join(tmpdir(), 'album-storm-'));
  const dataPath = join(folder, 'album.db');
  const servers = new Servers(dataPath, new Disk(folder));
  const app = await serveSources();
  const way = new Way(app.url, new Random(seed + 1));
  let phone: Phone | undefined;
  try {
    way.albumUrl = await servers.start();
    phone = await Phone.open(await way.open());
    await storm(phone);
    await servers.killAll();
    faults.push(...servers.failures, ...checkData(dataPath));
  } catch (error) {
    faults.push(error instanceof Error ? (error.stack ?? error.message) : String(error));
  } finally {
    await phone?.close();
    way.close();
    await servers.killAll();
    await app.close();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
  log.push(...(phone?.errors ?? []));
  return { faults, log };

  async function storm(phone: Phone) {
    await phone.logIn();
    const families = await phone.load<FamilySteps>('/journeys/family_steps.ts');
    const familyIds = await families.evaluate(async (user) => [
      await user.createFamily('小米'),
      await user.createFamily('豆豆'),
    ]);
    const gallery = await phone.load<UploadSteps>('/journeys/upload_steps.ts');
    const medias = await gallery.evaluate(
      async (user, [photos, videos]) => [
        ...(await user.findMedias(1, photos)),
        ...(await user.findMedias(3, videos)),
      ],
      [photos, videos] as const,
    );
    const hashes = await gallery.evaluate((user, medias) => user.hashFiles(medias), medias);
    const hashByPath = new Map(medias.map(({ path }, place) => [path, hashes[place] ?? '']));
    await phone.restart();

    const moments: Moment[] = [];
    while (medias.length > 0) {
      const familyId = familyIds[moments.length % 2] ?? '';
      const size = Math.min(medias.length, random.count(1, 5));
      const pick = () => medias.splice(random.count(0, medias.length - 1), 1);
      const picked = Array.from({ length: size }, pick).flat();
      moments.push({ familyId, medias: picked, isPublished: true });
    }
    const isOver = { value: false };
    const users = moments.map((moment) => publish(phone, moment, new Random(random.count(0, 1e9))));
    const retries = retryFailedRuns(phone, familyIds, isOver);
    await bringTrouble(phone);
    note(`The trouble is over after ${way.changes.length} changes`);
    await Promise.all(users);
    note('All is published');

    await phone.restart();
    await waitForEnd(phone, familyIds);
    isOver.value = true;
    await retries;
    faults.push(...compare(moments, hashByPath));

    const { length } = way.changes;
    await phone.restart();
    // The backup goes on five seconds after a start.
    await sleep(8000);
    await waitForEnd(phone, familyIds);
    const sent = way.changes.slice(length);
    if (sent.length > 0) faults.push(`Another restart sends ${sent.join(', ')}`);
  }

  async function publish(phone: Phone, moment: Moment, random: Random) {
    const { familyId, medias } = moment;
    const name = medias.map(({ path }) => path.split('/').at(-1)).join(' ');
    const isScan = random.next() < 0.3;
    const isPatient = random.next() < 0.7;
    // Some have to be on their way when the trouble begins.
    await sleep(Math.max(0, random.between(-duration / 4, duration / 2)));
    for (let i = 0; i < 300; i++) {
      const args = { familyId, medias, isScan };
      const isTaken = await phone.ask(
        (user, { familyId, medias, isScan }) => user.publish(familyId, medias, isScan),
        args,
      );
      note(`Publishes ${name}: ${isTaken ?? 'the app has ended'}`);
      if (isTaken) return;
      if (isTaken === undefined) {
        // The user looks whether it is there.
        let isThere: boolean | undefined;
        for (let j = 0; j < 300 && isThere === undefined; j++) {
          const media = { familyId, path: medias[0]?.path ?? '' };
          isThere = await phone.ask(
            (user, { familyId, path }) => user.hasMedia(familyId, path),
            media,
          );
          if (isThere === undefined) await sleep(200);
        }
        note(`Looks for ${name}: ${isThere}`);
        if (isThere) return;
      } else if (!isPatient) {
        moment.isPublished = false;
        return;
      }
      await sleep(random.between(100, 1000));
    }
    faults.push(`Nobody can publish ${name}`);
  }

  async function bringTrouble(phone: Phone) {
    const troubles: Record<string, (time: number) => Promise<unknown>> = {
      'The app is killed': (time) => phone.restart({ isWhole: time % 2 === 0 }),
      'The server is killed': async (time) => {
        const url = way.albumUrl;
        if (!url) return;
        way.albumUrl = undefined;
        await servers.kill(url);
        await sleep(time);
        way.albumUrl = await servers.start();
      },
      'Answers get lost': async () => {
        way.losses += 3;
      },
      'There is no network': async (time) => {
        way.cut(true);
        await phone.choose('None');
        await sleep(time);
        way.cut(false);
        await phone.choose('Wi-Fi');
      },
      'The disk is full': async (time) => {
        await phone.fillDisk(true);
        await sleep(time);
        await phone.fillDisk(false);
      },
      'The app is in the background': async (time) => {
        await phone.choose('Paused');
        await sleep(time);
        await phone.choose('Resumed');
      },
      'The user logs out': async (time) => {
        await phone.logOut();
        await sleep(time);
        await phone.logIn();
      },
    };
    const planned = Object.entries(troubles).map(([name, bring]) => {
      const times = Array.from({ length: rounds }, () => ({
        at: random.between(0, duration),
        time: random.count(50, 1500),
      }));
      return { name, bring, times: times.sort((a, b) => a.at - b.at) };
    });
    const start = Date.now();
    await Promise.all(
      planned.map(async ({ name, bring, times }) => {
        for (const { at, time } of times) {
          await sleep(Math.max(0, start + at - Date.now()));
          note(`${name} (${time})`);
          await bring(time);
          note(`${name}: over`);
        }
      }),
    );
  }

  /** As its user does who sees that it has failed. */
  async function retryFailedRuns(
    phone: Phone,
    familyIds: readonly string[],
    isOver: { readonly value: boolean },
  ) {
    while (!isOver.value) {
      for (const familyId of familyIds) {
        const state = await phone.ask((user, familyId) => user.getState(familyId), familyId);
        if (state?.[0] !== 1) continue;
        note(`Retries ${familyId}`);
        await phone.ask((user, familyId) => user.retryAll(familyId), familyId);
      }
      await sleep(1000);
    }
  }

  async function waitForEnd(phone: Phone, familyIds: readonly string[]) {
    let states = '';
    for (const end = Date.now() + 60_000; Date.now() < end; await sleep(200)) {
      const found = await phone.ask(
        (user, familyIds) => familyIds.map((familyId) => user.getState(familyId)),
        familyIds,
      );
      states = JSON.stringify(found);
      if (states === '[[2,0],[2,0]]') return note('The backup is done');
    }
    faults.push(`The backup stays ${states}`);
  }

  function compare(moments: readonly Moment[], hashByPath: ReadonlyMap<string, string>) {
    const wanted = moments
      .filter(({ isPublished }) => isPublished)
      .map(({ familyId, medias }) => {
        const files = medias.map(
          ({ path, media_type }) =>
            `${hashByPath.get(path)}${media_type === 3 ? ' and cover' : ''}`,
        );
        return `${familyId} 1 ${files.join(', ')}`;
      });
    const database = new Database(dataPath);
    const rows = database.all<{ family_id: string; status: number; medias: string }>(
      'SELECT family_id, status, medias FROM moments WHERE status <> 0',
    );
    database.close();
    const found = rows.map(({ family_id, status, medias }) => {
      const files = (JSON.parse(medias) as { file?: { fid: string }; cover?: object }[]).map(
        ({ file, cover }) => `${file && hashFile(file.fid)}${cover ? ' and cover' : ''}`,
      );
      return `${family_id} ${status} ${files.join(', ')}`;
    });
    return [
      ...subtract(wanted, found).map((moment) => `Missing: ${moment}`),
      ...subtract(found, wanted).map((moment) => `Too much: ${moment}`),
    ];
  }

  function hashFile(fid: string) {
    const content = readFileSync(join(`${dataPath}-files`, fid));
    return createHash('sha256').update(content).digest('hex');
  }
}

/** What is left of a list without the entries of another, each taken once. */
function subtract(list: readonly string[], others: readonly string[]) {
  const left = [...list];
  for (const other of others) if (left.includes(other)) left.splice(left.indexOf(other), 1);
  return left;
}
