/*
 * Runs a whole backup against a server on a temporary disk, and holds what the server has in the
 * end against hashes taken on the phone beforehand. The phone reaches the server through the way,
 * which can delay, lose or cut its calls. One list of medias feeds everything: the hard cases take
 * from its front, then random moments use up the rest. Once the troubles are over, the same
 * comparison is made three times, with a restart of the phone before the second and the third.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { Random } from '../../phone/gallery/random';
import { checkData } from '../soak/check_album';
import { Disk } from '../soak/disk';
import { Servers } from '../soak/servers';
import { Father } from './father';
import { HardCases } from './hard_cases';
import { listMoments } from './list_moments';
import { Phone } from './phone';
import { bringTroubles, type Places, type Plan } from './troubles';
import { type Moment, User } from './user';
import { Way } from './way';

type MediaSteps = typeof import('../../journeys/media_steps');
type FamilySteps = typeof import('../../journeys/family_steps');

interface Storm extends Plan {
  readonly seed: number;
  readonly photos: number;
  readonly videos: number;
}

/**
 * A phone backs up photos and videos for two families, first through some hard cases and then while
 * app, server, network, disk and account fail it at random moments. The app comes from a build with
 * steps. Gives whatever is wrong in the end, and what has happened.
 */
export async function play(storm: Storm, appUrl: string) {
  const random = new Random(storm.seed);
  const start = Date.now();
  const log: string[] = [];
  const note = (text: string) => log.push(`${String(Date.now() - start).padStart(6)} ${text}`);
  const faults: string[] = [];
  const folder = mkdtempSync(join(tmpdir(), 'album-storm-'));
  const dataPath = join(folder, 'album.db');
  const servers = new Servers(dataPath, new Disk(folder));
  // The way draws for each call to the album, and their number depends on timing. From a generator
  // of its own, these draws don't shift the moments and troubles that `random` deals out.
  const way = new Way(appUrl, new Random(storm.seed + 1));
  let phone: Phone | undefined;
  try {
    way.albumUrl = await servers.start();
    const url = await way.open();
    phone = await Phone.open(url);
    await backUp(phone, url);
    await servers.killAll();
    faults.push(...servers.failures, ...checkData(dataPath));
  } catch (error) {
    faults.push(String(error));
  } finally {
    log.push(...(phone?.errors ?? []));
    await phone?.close();
    way.close();
    await servers.killAll();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
  return { faults, log };

  async function backUp(phone: Phone, url: string) {
    const { familyIds, codes, medias, hashes } = await setUp(phone, storm);
    const father = await Father.join(url, codes);
    const places: Places = { phone, way, servers, father, familyIds };
    const user = new User(phone, note);
    // The server's list is read only after `user.finish` has waited for the backups.
    const finish = async (moments: readonly Moment[]) => {
      faults.push(...(await user.finish(familyIds, way)), ...compare(moments, hashes));
    };

    const cases = new HardCases(places, user, medias);
    const known = await cases.play();
    faults.push(...known.faults, ...compare(known.moments, hashes));
    note('The hard cases are over');
    known.moments.push(await cases.closeEarly());

    const moments: Moment[] = [];
    while (medias.length > 0) {
      const familyId = familyIds[moments.length % 2] ?? '';
      // With 24 photos and 3 videos found, the hard cases have taken 7, so 20 are left. The last
      // size is cut to what remains: 4 drawn with 2 left gives 2.
      const size = Math.min(medias.length, random.count(1, 5));
      const pick = () => medias.splice(random.count(0, medias.length - 1), 1);
      moments.push({ familyId, medias: Array.from({ length: size }, pick).flat() });
    }

    way.delay = 300;
    const { duration } = storm;
    const publishing = moments.map(async (moment) => {
      // Drawn before the first await, so the seeds come in the order of the moments. With a
      // duration of 30000 the wait lies between -7500 and 15000, and a negative one starts at
      // once.
      const own = new Random(random.count(0, 1e9));
      // Some are on their way when the trouble begins.
      await sleep(Math.max(0, own.between(-duration / 4, duration / 2)));
      // A moment given up becomes an empty list, which `flat` drops from what the server must
      // have.
      return (await user.publish(moment, own)) ? moment : [];
    });
    let isOver = false;
    const retrying = (async () => {
      for (; !isOver; await sleep(1000)) await user.retry(familyIds);
    })();
    const troubles = bringTroubles(places, storm, random, note);
    // The flag is set after a failure too, or the retrying would go on for good.
    const [published] = await Promise.all([Promise.all(publishing), troubles]).finally(() => {
      isOver = true;
    });
    await retrying;
    // Losses and late ones that no change has used up would otherwise still hit the calls of the
    // final checks.
    way.delay = 0;
    way.losses = 0;
    way.lateOnes = 0;
    const wanted = [...known.moments, ...published.flat()];
    note(`The troubles are over, after ${way.changes.length} changes`);
    await finish(wanted);
    note('The last restart');
    await phone.restart();
    await finish(wanted);

    note('Another restart');
    // By now all is done, so each change beyond this count is a fault.
    const { length } = way.changes;
    await phone.restart();
    // The backup goes on five seconds after a start.
    await sleep(6500);
    await finish(wanted);
    faults.push(...way.changes.slice(length).map((change) => `Another restart sends ${change}`));
  }

  /**
   * Gives whatever the server has that was not published, or has otherwise, and what it lacks. Texts
   * of the father may be left of moments that were given up.
   */
  function compare(moments: readonly Moment[], hashes: ReadonlyMap<string, string>) {
    const wanted = moments.map(({ familyId, medias }) => {
      const files = medias.map(({ path }) => hashes.get(path));
      // Compared as text, so the keys need the same order as in `listMoments`, and so do the
      // medias.
      return JSON.stringify({ familyId, status: 1, files });
    });
    const found = listMoments(dataPath).map((moment) => JSON.stringify(moment));
    // A wanted moment without files must still be there; only surplus ones are forgiven.
    return [
      ...subtract(wanted, found).map((moment) => `Missing: ${moment}`),
      ...subtract(found, wanted)
        .filter((moment) => !moment.includes('"files":[]'))
        .map((moment) => `Too much: ${moment}`),
    ];
  }
}

/** Gives a user two families, and looks for what to publish. */
async function setUp(phone: Phone, { photos, videos }: Storm) {
  await phone.logIn();
  const families = await phone.load<FamilySteps>('family_steps.ts');
  const familyIds = await families.evaluate(async (user) => [
    await user.createFamily('小米'),
    await user.createFamily('豆豆'),
  ]);
  const gallery = await phone.load<MediaSteps>('media_steps.ts');
  const medias = await gallery.evaluate(
    async (user, [photos, videos]) => [
      ...(await user.findMedias(1, photos)),
      ...(await user.findMedias(3, videos)),
    ],
    [photos, videos] as const,
  );
  const found = await gallery.evaluate((user, medias) => user.hashFiles(medias), medias);
  const hashes = new Map(medias.map(({ path }, i) => [path, found[i] ?? '']));
  const codes = new Map(
    await families.evaluate(
      (user, ids) => Promise.all(ids.map(async (id) => [id, await user.inviteByCode(id)] as const)),
      familyIds,
    ),
  );
  // This ends the app and both loaded modules with it, so all calls on them come before.
  await phone.restart();
  return { familyIds, codes, medias, hashes };
}

/** What is left of a list without the entries of another, each taken once. */
function subtract(list: readonly string[], others: readonly string[]) {
  // ['a', 'a', 'b'] without ['a', 'c'] leaves ['a', 'b'], so a moment that the server has twice
  // shows up once as too much.
  const left = [...list];
  for (const other of others) if (left.includes(other)) left.splice(left.indexOf(other), 1);
  return left;
}
