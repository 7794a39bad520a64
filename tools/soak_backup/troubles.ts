import { setTimeout as sleep } from 'node:timers/promises';
import type { Random } from '../../phone/gallery/random';
import type { Servers } from '../soak/servers';
import type { Father } from './father';
import type { Phone } from './phone';
import type { Way } from './way';

/** Whatever takes part in a backup. */
export interface Places {
  readonly phone: Phone;
  readonly way: Way;
  readonly servers: Servers;
  readonly father: Father;
  readonly familyIds: readonly string[];
}

type Trouble = (places: Places, time: number, random: Random) => Promise<unknown>;

/** All that can happen to a backup. Each takes its time, and is over when it completes. */
const troubles: Record<string, Trouble> = {
  'The app is killed': ({ phone }) => phone.restartApp(),
  'The phone is switched off': ({ phone }) => phone.restart(),
  'Answers get lost': async ({ way }) => {
    way.losses += 3;
  },
  'Requests come late': async ({ way }) => {
    way.lateOnes += 2;
  },
  // He may get no answer either.
  'The father writes': ({ father, familyIds }, _, random) =>
    father.write(random.pick(familyIds), random).catch(() => {}),
  async 'The server is killed'({ way, servers }, time) {
    const url = way.albumUrl ?? '';
    way.albumUrl = undefined;
    await servers.kill(url);
    await sleep(time);
    way.albumUrl = await servers.start();
  },
  async 'There is no network'({ phone, way }, time) {
    way.cut(true);
    await phone.choose('None');
    await sleep(time);
    way.cut(false);
    await phone.choose('Wi-Fi');
  },
  async 'The disk is full'({ phone }, time) {
    await phone.fillDisk(true);
    await sleep(time);
    await phone.fillDisk(false);
  },
  async 'The app is in the background'({ phone }, time) {
    await phone.choose('Paused');
    await sleep(time);
    await phone.choose('Resumed');
  },
  async 'The user logs out'({ phone }, time) {
    await phone.logOut();
    await sleep(time);
    await phone.logIn();
  },
};

export interface Plan {
  /** How often each trouble comes. */
  readonly rounds: number;
  /** Within which they begin, in milliseconds. */
  readonly duration: number;
}

/** Brings each trouble at random moments, and several at once. */
export async function bringTroubles(
  places: Places,
  { rounds, duration }: Plan,
  random: Random,
  note: (text: string) => void,
) {
  const start = Date.now();
  const series = Object.entries(troubles).map(async ([name, bring]) => {
    const starts = Array.from({ length: rounds }, () => random.between(0, duration));
    const times = starts.map(() => random.between(50, 1500));
    for (const [i, at] of starts.sort((a, b) => a - b).entries()) {
      await sleep(Math.max(0, start + at - Date.now()));
      // It does most harm while something is under way.
      await places.way.waitForChange();
      note(name);
      await bring(places, times[i] ?? 0, random);
      note(`${name}: over`);
    }
  });
  await Promise.all(series);
}
