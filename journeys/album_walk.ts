import type { FrameLocator, JSHandle, Page } from 'playwright';
import { expect } from 'vitest';
import { Random } from '../phone/gallery/random';
import { Owner } from './account';
import { choose, openLink } from './panel';
import { load, moveFinger, openPhone, press } from './phone';
import { publishMoments } from './publish_moments';

type Steps = typeof import('./album_steps');

interface Family {
  readonly id: string;
  /** Also the first word of each of its moments. */
  readonly name: string;
  readonly isOwn: boolean;
}

const addTabName = '我的宝贝';

const relatives = [
  { role_type: 'father', nickname: '爸爸' },
  { role_type: 'grandma', nickname: '奶奶' },
  { role_type: 'aunt', nickname: '姑姑' },
  { role_type: 'friend', nickname: '朋友' },
];

/** Somebody with several families, who does whatever can be done in the album, in any order. */
export class AlbumWalk {
  readonly #random: Random;
  #families: Family[] = [];
  /** By the ids of the families, also of those that the user has left. */
  readonly #names = new Map<string | undefined, string>();
  /** Whose child's family the last step has to have brought to the front. */
  #chosen: string | undefined;
  #steps: Promise<JSHandle<Steps>> | undefined;

  private constructor(
    seed: number,
    private readonly user: Owner,
    private readonly friend: Owner,
    private readonly phone: Page,
    private readonly app: FrameLocator,
  ) {
    this.#random = new Random(seed);
  }

  static async start(seed: number) {
    const [user, friend] = await Promise.all(
      ['13380000001', '13380000002'].map((phoneNumber) => Owner.logIn(phoneNumber)),
    );
    if (!user || !friend) throw new Error('Nobody walks');
    const { phone, app } = await openPhone(user);
    // The album asks for nothing on the way.
    await choose(phone, 'Photos', 'Never');
    await choose(phone, 'Notifications', 'Allowed');
    const walk = new AlbumWalk(seed, user, friend, phone, app);
    for (let i = 0; i < 3; i++) await walk.#join();
    await phone.addInitScript(slowDown);
    await walk.#restart();
    await walk.check();
    return walk;
  }

  end() {
    return this.phone.context().close();
  }

  /** Gives what the user has done, or what has happened elsewhere. */
  async step() {
    const steps = [
      ...Array(4).fill(this.#tap),
      ...Array(4).fill(this.#swipe),
      this.#scroll,
      this.#scroll,
      this.#openLink,
      this.#openLink,
      this.#publish,
      this.#publish,
      this.#restart,
      this.#createHere,
      this.#joinHere,
      this.#joinElsewhere,
      this.#leaveHere,
      this.#leaveElsewhere,
    ];
    const step: () => Promise<string | undefined> = this.#random.pick(steps);
    this.#chosen = undefined;
    return (await step.call(this)) ?? this.#tap();
  }

  /** One family is in front everywhere, the one that the user has chosen, and soon has cards. */
  async check() {
    const front = this.#chosen ? [this.#chosen] : [expect.any(String)];
    await expect.poll(async () => (await this.#read()).names).toEqual(front);
    const hasCards = async () => {
      const { names, cardCount } = await this.#read();
      return cardCount > 0 || names[0] === addTabName;
    };
    await expect.poll(hasCards).toBe(true);
    await expect.poll(async () => (await this.#read()).names).toEqual(front);
  }

  async #read() {
    return (await this.#load()).evaluate((steps) => steps.readAlbum());
  }

  #load() {
    this.#steps ??= load<Steps>(this.app, 'album_steps.ts');
    return this.#steps;
  }

  async #tap() {
    const id = this.#random.pick((await this.#read()).tabIds);
    const isTapped = await (await this.#load()).evaluate((steps, id) => steps.tapTab(id), id);
    // The one in front may still give way to a family that a link has asked for. The tab may be one that
    // goes as soon as the server has answered.
    if (isTapped) this.#chosen = this.#families.find((family) => family.id === id)?.name;
    return `tap ${this.#names.get(id) ?? addTabName}`;
  }

  async #swipe() {
    const way = this.#random.pick([-1, 1]);
    const length = this.#random.between(20, 150);
    const x = 240;
    await moveFinger(this.phone, [x - way * length, 600], [x + way * length, 600]);
    return `swipe ${Math.round(way * length * 2)}`;
  }

  async #scroll() {
    const distance = this.#random.count(-1500, 1500);
    await this.phone.mouse.move(240, 500);
    await this.phone.mouse.wheel(0, distance);
    return `scroll ${distance}`;
  }

  async #openLink() {
    const { id, name } = this.#random.pick(this.#families);
    const followed = (await this.#load()).evaluate((steps) => steps.waitForSwitch());
    await openLink(this.phone, `biztype=home_page&family_id=${id}`);
    // After a start it waits for the user's families.
    await followed;
    // One that the phone doesn't know yet comes later.
    if ((await this.#read()).tabIds.includes(id)) this.#chosen = name;
    return `link to ${name}`;
  }

  /** Looks for whom the button would publish. Friends have none, nor has the tab for adding. */
  async #publish() {
    const button = this.app.getByRole('button', { name: '发布', exact: true });
    if (!(await button.isVisible())) return undefined;
    await choose(this.phone, 'Photos', 'Allowed');
    const steps = await this.#load();
    const readPublisher = () => steps.evaluate((album) => album.readPublisher());
    const front = await steps.evaluate((album) => album.tapPublish());
    let publisher: string | null = null;
    const isDone = async () => {
      // The server may only now tell that the family in front has gone. Then no page opens any more.
      const isGone = !(await this.#read()).names.includes(front);
      publisher = await readPublisher();
      return publisher === front || isGone;
    };
    if (front) await expect.poll(isDone).toBe(true);
    if (publisher) await press(this.app, '取消');
    await expect.poll(readPublisher).toBe(null);
    await choose(this.phone, 'Photos', 'Never');
    return front && `publish for ${front}`;
  }

  async #restart() {
    await this.phone.reload();
    this.#steps = undefined;
    await this.app.locator('[data-tab]').first().waitFor();
    return 'restart';
  }

  async #createHere() {
    if (this.#families.some(({ isOwn }) => isOwn)) return undefined;
    const name = this.#nextName();
    const id = await this.user.createFamily(name);
    await this.#addFamily({ id, name, isOwn: true });
    await (await this.#load()).evaluate((steps) => steps.tell('EVENT_VOG_FAMILY_CREATED'));
    await press(this.app, '取消');
    await press(this.app, '跳过授权');
    this.#chosen = name;
    return `create ${name}`;
  }

  async #joinHere() {
    const joined = await this.#joinElsewhere();
    await (await this.#load()).evaluate((steps) => steps.tell('EVENT_VOG_ACCEPT_INVITE_SUCCESS'));
    return joined && `${joined} here`;
  }

  async #joinElsewhere() {
    if (this.#families.length >= 6) return undefined;
    return `join ${await this.#join()}`;
  }

  async #leaveHere() {
    const family = await this.#leave();
    if (!family) return undefined;
    await (await this.#load()).evaluate(
      (steps, family_id) => steps.tell('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id }),
      family.id,
    );
    return `leave ${family.name} here`;
  }

  async #leaveElsewhere() {
    const family = await this.#leave();
    return family && `leave ${family.name}`;
  }

  async #join() {
    const name = this.#nextName();
    const id = await this.friend.createFamily(name);
    const role = this.#random.pick(relatives);
    await this.user.join(id, await this.friend.inviteByLink(id, role), role);
    await this.#addFamily({ id, name, isOwn: false });
    return name;
  }

  async #leave() {
    if (this.#families.length < 2) return undefined;
    const family = this.#random.pick(this.#families);
    this.#families = this.#families.filter((other) => other !== family);
    const { id, isOwn } = family;
    // Its last parent can't just leave.
    if (isOwn) await this.user.call('GET', `/1/vog/family/remove?family_id=${id}`);
    else await this.user.call('DELETE', `/1/vog/family/members/quit?family_id=${id}`, {});
    return family;
  }

  #nextName() {
    return `宝${this.#names.size + 1}`;
  }

  async #addFamily(family: Family) {
    const moments = Array.from({ length: 12 }, (_, index) => ({
      time: Date.now() - index * 86_400_000,
      text: `${family.name} ${index}`,
    }));
    await publishMoments(family.isOwn ? this.user : this.friend, family.id, moments);
    this.#families.push(family);
    this.#names.set(family.id, family.name);
  }
}

/** Lets the page wait for its server. Playwright's own way would hold up the app's code too. */
function slowDown() {
  const { fetch } = window;
  window.fetch = async (input, options) => {
    const { pathname } = new URL(input instanceof Request ? input.url : input, location.href);
    const delay = pathname.startsWith('/api/') ? Math.random() * 400 : 0;
    await new Promise((resolve) => setTimeout(resolve, delay));
    return fetch(input, options);
  };
}
