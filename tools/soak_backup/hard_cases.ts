import { setTimeout as sleep } from 'node:timers/promises';
import type { Route } from 'playwright';
import type { Media } from '../../journeys/media_steps';
import { fatherNumber } from './father';
import type { Places } from './troubles';
import type { Moment, User } from './user';

const creation = 'precreate/multi';

/**
 * Orders of events that troubles at random moments hardly ever bring, and that can lose photos. Takes
 * some of the medias, and gives the moments that come of them.
 */
export class HardCases {
  constructor(
    private readonly places: Places,
    private readonly user: User,
    private readonly medias: Media[],
  ) {}

  /** What the phone has to get over by itself. Also gives what it doesn't. */
  async play(): Promise<{ moments: Moment[]; faults: string[] }> {
    const { phone, familyIds, way } = this.places;
    const [a = '', b = ''] = familyIds;
    const [moments, sendLate] = await Promise.all([this.#writeOnUnknown(a), this.#giveUp(b)]);
    // Last, since the others have all open moments go on, and so does the start of the app.
    await phone.pass(5000);
    moments.push(await this.#missServer(b));
    const faults = await this.user.finish(familyIds, way);
    const lent = await this.#lendPhone(a);
    moments.push(...lent.moments);
    faults.push(...lent.faults, ...(await this.user.finish(familyIds, way)));
    await sendLate();
    return { moments, faults };
  }

  /** The page is closed while the server is asked for the moment. */
  async closeEarly(): Promise<Moment> {
    const { phone, familyIds } = this.places;
    const moment = { familyId: familyIds[0] ?? '', medias: this.#take() };
    let isAsked = false;
    const end = await phone.meet(creation, moment.familyId, () => {
      isAsked = true;
    });
    void this.#publish(moment);
    while (!isAsked) await sleep(10);
    await phone.restartApp();
    await end();
    return moment;
  }

  /**
   * The mother hears that there is no moment, but the father sees it and writes a text. She publishes
   * again, with one photo more.
   */
  async #writeOnUnknown(familyId: string) {
    const { phone, father } = this.places;
    const end = await phone.meet(creation, familyId, async (route) => {
      await route.fetch();
      await route.abort();
    });
    const medias = this.#take();
    await this.#publish({ familyId, medias });
    await end();
    await father.write(familyId);
    const moment = { familyId, medias: [...medias, ...this.#take()] };
    await this.#publish(moment);
    return [moment, { familyId, medias: [] }];
  }

  /** The last photo has arrived, and then the server is away until the phone has given up. */
  async #missServer(familyId: string) {
    const { phone } = this.places;
    let tries = 0;
    const end = await phone.meet('moment/finish', familyId, async (route) => {
      tries++;
      await route.abort();
    });
    const moment = { familyId, medias: this.#take() };
    await this.#publish(moment);
    for (; tries < 3; await sleep(100)) if (tries > 0) await phone.pass(2000);
    await end();
    return moment;
  }

  /**
   * The mother's photo waits for Wi-Fi when the father logs in on her phone. He sees no backup, can stop
   * none, and has a photo of his own backed up.
   */
  async #lendPhone(familyId: string) {
    const { phone, familyIds, way } = this.places;
    await phone.choose('Mobile');
    const hers = { familyId, medias: this.#take() };
    const his = { familyId, medias: this.#take() };
    await this.#publish(hers);
    await phone.logOut();
    await phone.logIn(fatherNumber);
    await phone.ask((user, familyId) => user.stopAll(familyId), familyId);
    await phone.choose('Wi-Fi');
    await this.#publish(his);
    const faults = await this.user.finish(familyIds, way);
    await phone.logOut();
    await phone.logIn();
    return { moments: [hers, his], faults };
  }

  /** Publishes a moment and gives it up. The server hears of it once the returned function is called. */
  async #giveUp(familyId: string) {
    const { phone } = this.places;
    let late: Route | undefined;
    const end = await phone.meet(creation, familyId, async (route) => {
      late = route;
      await route.abort();
    });
    await this.#publish({ familyId, medias: this.#take() });
    await end();
    return async () => {
      await late?.fetch();
    };
  }

  #publish({ familyId, medias }: Moment) {
    const { phone } = this.places;
    return phone.ask((user, { familyId, medias }) => user.publish(familyId, medias), {
      familyId,
      medias,
    });
  }

  #take() {
    return this.medias.splice(0, 1);
  }
}
