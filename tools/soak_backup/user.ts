import { setTimeout as sleep } from 'node:timers/promises';
import type { Media } from '../../journeys/media_steps';
import type { Random } from '../../phone/gallery/random';
import type { Phone } from './phone';
import type { Way } from './way';

export interface Moment {
  readonly familyId: string;
  readonly medias: readonly Media[];
}

/** Whoever looks after the backup on a phone. */
export class User {
  constructor(
    private readonly phone: Phone,
    private readonly note: (text: string) => void,
  ) {}

  /** Publishes a moment until the backup has it, or gives it up after a failure. Gives which. */
  async publish({ familyId, medias }: Moment, random: Random) {
    const name = medias.map(({ path }) => path.split('/').at(-1)).join(' ');
    const isScan = random.next() < 0.3;
    const isPatient = random.next() < 0.7;
    for (let i = 0; i < 300; i++) {
      const isTaken = await this.phone.ask(
        (user, { familyId, medias, isScan }) => user.publish(familyId, medias, isScan),
        { familyId, medias, isScan },
      );
      this.note(`${name}: ${isTaken ?? 'the app has ended'}`);
      if (isTaken) return true;
      if (isTaken === undefined) {
        if (await this.#hasMedia(familyId, medias[0]?.path ?? '')) return true;
      } else if (!isPatient) return false;
      await sleep(random.between(100, 1000));
    }
    throw new Error(`Nobody can publish ${name}`);
  }

  /** Looks at the backup, as soon as that is possible. */
  async #hasMedia(familyId: string, path: string) {
    for (let i = 0; i < 300; i++) {
      const hasMedia = await this.phone.ask(
        (user, { familyId, path }) => user.hasMedia(familyId, path),
        { familyId, path },
      );
      if (hasMedia !== undefined) return hasMedia;
      await sleep(200);
    }
    throw new Error('Nobody can look at the backup');
  }

  /**
   * Has what has failed tried again, until all is done. While nothing is on its way, time flies. Gives
   * what is not done after a minute.
   */
  async finish(familyIds: readonly string[], way: Way) {
    let states: string | undefined;
    for (const end = Date.now() + 60_000; Date.now() < end; await sleep(200)) {
      states = await this.retry(familyIds);
      if (states === '[[2,0],[2,0]]') return [];
      // What begins in that moment gets no answer in time.
      if (way.isQuiet) await this.phone.pass(5000);
      await this.phone.retry();
    }
    return [`The backup stays ${states}`];
  }

  /** Gives how the backups are. */
  async retry(familyIds: readonly string[]) {
    const states = await this.phone.ask(async (user, familyIds) => {
      const states = await Promise.all(familyIds.map((familyId) => user.getState(familyId)));
      for (const [i, familyId] of familyIds.entries()) {
        if (states[i]?.[0] === 1) user.retryAll(familyId);
      }
      return states;
    }, familyIds);
    return JSON.stringify(states);
  }
}
