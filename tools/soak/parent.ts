/*
 * Plays the life of moments against the servers and compares the cards in their answers with what
 * each moment may be by then. A round invents a few moments, creates them in one call and then
 * takes them one by one through uploads, stops, edits, talk and deletion, as chance has it. The
 * steps work out the content that a change should leave, send it through a Phone and hand both to
 * settle, which updates the moment's states and checks the cards. A change without any success is
 * settled first and mostly throws GivenUp then, so the rest of that moment's life is skipped while
 * its possible states stay noted.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { Random } from '../../phone/gallery/random';
import { isThere } from '../../server/moments';
import { MomentStatus } from '../../src/moments/feed_item';
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import type { Phone } from './phone';

/** A photo or video that a phone brings. */
interface Media {
  readonly clientId: string;
  readonly isVideo: boolean;
  readonly file: TestFile;
  /** Its files on the server, once the moment has them. */
  readonly fid?: string;
  readonly coverFid?: string;
}

interface TestFile {
  readonly name: string;
  readonly size: number;
}

interface Content {
  readonly text: string;
  readonly time: number;
  readonly isEdited: boolean;
  readonly medias: readonly Media[];
}

/** A moment that somebody has tried to publish. */
export interface TestMoment {
  /** Stands in its text or in its medias. */
  readonly name: string;
  id: string;
  /** What it may be on the server, nothing if it may not be there. Two where an answer is missing. */
  states: readonly (Content | undefined)[];
  /** The comments that the server has taken. Whoever has written one likes the moment too. */
  readonly said: string[];
}

/** What is read of the server's cards. */
export interface Card {
  readonly id: string;
  readonly status: number;
  readonly rank: string;
  readonly content: string;
  readonly publish_time: number;
  readonly thumbnails: readonly {
    readonly index: number;
    readonly src_file_type: number;
    readonly client_id: string;
    readonly fid?: string;
  }[];
  readonly videos: readonly { readonly index: number; readonly fid: string }[];
  readonly interactives: readonly { readonly count: number }[];
  readonly comments: readonly { readonly message: string }[];
}

const creation = 'POST /2/vog/moment/precreate/multi';

/** The full disk has made a phone give a moment up. */
class GivenUp extends Error {}

/**
 * The formula gives the same bytes in each run, so a file can be made again from its name and size
 * alone. Sizes stay below 1e6, the length of this buffer, so readFile gets as many bytes as it
 * asks for.
 */
const noise = Buffer.from(Array.from({ length: 1e6 }, (_, i) => (i * i * 31) >> 7));

/** Publishes moments and changes them, now and then together with the other parent. */
export class Parent {
  readonly moments: TestMoment[] = [];
  /** The hashes of all files that the server has taken. */
  readonly hashes = new Map<string, string>();
  #count = 0;

  constructor(
    private readonly phone: Phone,
    private readonly partner: Phone,
    private readonly familyId: string,
    private readonly random: Random,
  ) {}

  async playMoments() {
    const moments = Array.from({ length: this.random.count(1, 3) }, () => this.#invent());
    // Noted before the first call, since a moment whose creation gets no answer may be on the
    // server all the same.
    this.moments.push(...moments);
    try {
      await this.#create(moments);
      for (const moment of moments) await this.#play(moment).catch(ignoreGivenUp);
    } catch (error) {
      ignoreGivenUp(error);
    }
  }

  #invent() {
    // The closing dot keeps one name from being the start of another: "p0.1." doesn't begin
    // "p0.12.", as "p0.1" would.
    const name = `${this.phone.id}.${this.#count++}.`;
    const medias = Array.from({ length: this.random.count(0, 3) }, () => this.#takeMedia(name));
    const text = medias.length === 0 || this.random.next() < 0.5 ? `${name} 今天笑了` : '';
    // Many of one time make the servers look for places at once.
    const time = 1.7e12 + this.random.count(0, 9);
    const content: Content = { text, time, isEdited: false, medias };
    return { name, id: '', states: [undefined], said: [], content };
  }

  /** Some have the same content as the one before. */
  #takeMedia(moment: string, { id } = this.phone): Media {
    const number = this.random.next() < 0.15 ? this.#count : ++this.#count;
    // The fourth power makes small files common: 0.5 gives 62,500 bytes, while 0.9 gives 656,100,
    // which is more than three pieces of an upload.
    const size = Math.trunc(1e6 * this.random.next() ** 4);
    return {
      clientId: `${id}/${moment}${++this.#count}`,
      isVideo: this.random.next() < 0.2,
      file: { name: `${moment}${number}`, size },
    };
  }

  async #create(moments: (TestMoment & { content: Content })[]) {
    const sent = moments.map(({ name, content }) => this.#describeMoment(name, content));
    const { successes, isSure } = await this.phone.insist(creation, this.#family, sent);
    for (const [i, moment] of moments.entries()) {
      // An answer lists the moments in the order in which they were sent, so place i belongs to
      // moment i. There are two answers if two servers were asked at once and both agreed, and
      // then both must show the expected content.
      const cards = successes.map((answer) => answer[i] as Card);
      settle(moment, moment.content, cards, isSure);
    }
    if (successes.length === 0) throw new GivenUp();
  }

  #describeMoment(name: string, { text, time, medias }: Content) {
    return {
      client_id: `${this.phone.id}/${name}`,
      moment_time: time,
      content: { text, files: medias.map(describeNew) },
    };
  }

  /** As an app does that was closed before it had noted the answer. */
  async #createAgain(moment: TestMoment) {
    const old = getContent(moment);
    const changed = { ...old, text: `${moment.name} again` };
    // While nothing is uploaded or edited, a second creation under the same client id is expected
    // to replace the text. Afterwards the old content must stay. A moment of text alone can thus
    // still be replaced after #bring.
    const isTaken = old.isEdited || old.medias.some(({ fid }) => fid);
    const sent = [this.#describeMoment(moment.name, changed)];
    const { successes, isSure } = await this.phone.insist(creation, this.#family, sent);
    const cards = successes.map(([card]) => card as Card);
    settle(moment, isTaken ? old : changed, cards, isSure);
    if (successes.length === 0) throw new GivenUp();
  }

  async #play(moment: TestMoment) {
    const { random } = this;
    if (random.next() < 0.1) await this.#createAgain(moment);
    const fate = random.next();
    if (fate < 0.15) await this.#stop(moment);
    else if (fate < 0.3) await this.#lose(moment);
    else if (fate < 0.5) await this.#workTogether(moment);
    else await this.#bring(moment);
    if (random.next() < 0.5 && moment.states[0]) await this.#talk(moment);
    for (let i = random.count(0, 2); i > 0 && moment.states[0]; i--) await this.#edit(moment);
    if (random.next() < 0.1 && moment.states[0]) await this.#createAgain(moment);
    // Has to stay the last step: #delete doesn't throw when it gives up and may leave two states
    // behind, whereas the other steps rely on the first one.
    if (random.next() < 0.4 && moment.states[0]) await this.#delete(moment);
  }

  /** Uploads what is missing and finishes the moment. */
  async #bring(moment: TestMoment, by = this.phone) {
    const content = getContent(moment);
    const medias = await Promise.all(
      content.medias.map((media) => (media.fid ? media : this.#upload(by, moment, media))),
    );
    const files = await this.#describe(by, moment, medias);
    const next = { ...content, medias };
    await this.#change(by, moment, next, 'PATCH /2/vog/moment/finish', { content: { files } });
  }

  /** Both parents like it and say something, at once. */
  async #talk(moment: TestMoment) {
    const query = this.#getQuery(moment);
    const talk = async (by: Phone) => {
      const content = `${moment.name} ${by.id} 真可爱`;
      const sent = { content, parent_msg: {} };
      await by.insist('POST moment/interactions/like', query, {}, true);
      await by.insist('POST moment/interactions/comment', query, sent, true);
      return content;
    };
    moment.said.push(...(await Promise.all([this.phone, this.partner].map(talk))));
  }

  /** The phone has lost the first photo before its upload. */
  async #lose(moment: TestMoment) {
    const content = getContent(moment);
    const [lost, ...medias] = content.medias;
    if (!lost) return;
    const files = await this.#describe(this.phone, moment, [lost]);
    const sent = { content: { files: files.map((file) => ({ ...file, gone: true })) } };
    const next = medias.length > 0 || content.text ? { ...content, medias } : undefined;
    await this.#change(this.phone, moment, next, 'PATCH /2/vog/moment/finish', sent);
    if (next) await this.#bring(moment);
  }

  async #edit(moment: TestMoment) {
    const { random } = this;
    const by = random.pick([this.phone, this.partner]);
    const old = getContent(moment);
    const medias = old.medias.filter(() => random.next() < 0.8).reverse();
    if (random.next() < 0.5) medias.push(this.#takeMedia(moment.name, by));
    const text = `${moment.name} ${random.count(0, 99)}`;
    const time = old.time + random.count(0, 1);
    const files = await this.#describe(by, moment, medias);
    const sent = { moment_time: time, content: { text, files } };
    const next = { text, time, isEdited: true, medias };
    await this.#change(by, moment, next, 'PATCH moment/edit', sent);
    if (medias.every(({ fid }) => fid)) return;
    // #stop works with the client ids of this parent's own phone, so an edit by the partner is
    // finished instead.
    if (by === this.phone && random.next() < 0.3) await this.#stop(moment);
    else await this.#bring(moment, by);
  }

  /** Stops the backup in the middle. */
  async #stop(moment: TestMoment) {
    const content = getContent(moment);
    const stop = new AbortController();
    const place = this.#getPlace(moment);
    const uploads = content.medias
      .filter(({ fid }) => !fid)
      .map(({ file }) => this.phone.upload(place, readFile(file), stop.signal));
    const ended = Promise.all(uploads);
    // An upload that fails while the deletion is under way would otherwise be an unhandled
    // rejection. Its error isn't lost, as the finally block awaits the same promise.
    ended.catch(() => {});
    await sleep(this.random.between(0, 100));
    stop.abort();
    // The slash keeps "p1" from matching the client ids of "p10".
    const own = `${this.phone.id}/`;
    const medias = content.medias.filter(({ fid, clientId }) => fid || !clientId.startsWith(own));
    // A fresh moment has no uploaded medias, so all of them fall away here, and its text doesn't
    // save it: it should be gone. After an edit the text is enough to keep it.
    const isLeft = medias.length > 0 || (content.isEdited && content.text);
    const next = isLeft ? { ...content, medias } : undefined;
    const query = { ...this.#family, client_id: this.phone.id };
    // By its name only the publication goes, and not what an edit has added.
    const ids = [content.isEdited ? moment.id : this.random.pick([moment.id, own + moment.name])];
    const call = 'DELETE moment/multi/del';
    try {
      const { successes, isSure } = await this.phone.insist(call, query, ids);
      settle(
        moment,
        next,
        successes.map(([card]) => card as Card | undefined),
        isSure,
      );
      if (successes.length === 0) throw new GivenUp();
    } finally {
      // Stopped uploads still tell the server to drop what they have sent, and the next step must
      // not begin before that.
      await ended;
    }
  }

  /** While one parent uploads the photos, the other takes out the first and adds one. */
  async #workTogether(moment: TestMoment) {
    const { phone, partner } = this;
    const old = getContent(moment);
    const kept = old.medias.slice(this.random.count(0, 1));
    // The client id starts with the partner's id but goes on with this moment's name, so it can't
    // clash with one that the partner's own Parent gives out.
    const added = this.#takeMedia(moment.name, partner);
    const text = `${moment.name} together`;
    const query = this.#getQuery(moment);
    const finish = async (by: Phone, medias: readonly Media[]) => {
      const files = await this.#describe(by, moment, medias);
      await by.insist('PATCH /2/vog/moment/finish', query, { content: { files } }, true);
    };
    const bring = async () => {
      const medias = await Promise.all(old.medias.map((each) => this.#upload(phone, moment, each)));
      await finish(phone, medias);
      // The kept ones are the end of the old list: with three medias and the first taken out,
      // slice(3 - 2) gives the last two.
      return medias.slice(old.medias.length - kept.length);
    };
    const add = async () => {
      const files = await this.#describe(partner, moment, [added, ...kept]);
      await partner.insist('PATCH moment/edit', query, { content: { text, files } }, true);
      const media = await this.#upload(partner, moment, added);
      await finish(partner, [media]);
      return media;
    };
    const [medias, media] = await Promise.all([bring(), add()]);
    const next = { ...old, text, isEdited: true, medias: [media, ...medias] };
    // Answers on the way aren't compared, as they depend on which parent was faster. Either order
    // should end in the same content, so one card is loaded after both have finished.
    settle(moment, next, [await this.#load(phone, moment)]);
  }

  async #delete(moment: TestMoment) {
    const by = this.random.pick([this.phone, this.partner]);
    const { successes, isSure } = await by.insist('DELETE moment', this.#getQuery(moment));
    settle(moment, undefined, successes.length > 0 ? [undefined] : [], isSure);
  }

  async #change(
    by: Phone,
    moment: TestMoment,
    next: Content | undefined,
    call: string,
    sent: object,
  ) {
    const { successes, isSure } = await by.insist(call, this.#getQuery(moment), sent);
    settle(moment, next, successes, isSure);
    if (successes.length === 0) throw new GivenUp();
  }

  async #upload(by: Phone, moment: TestMoment, media: Media): Promise<Media> {
    const send = async (file: TestFile) => {
      const sent = await by.upload(this.#getPlace(moment), readFile(file));
      if (!sent) throw new Error('Nobody has stopped this upload');
      this.hashes.set(sent.fid, sent.hash);
      return sent.fid;
    };
    const cover = { name: `${media.file.name} cover`, size: 1000 };
    const [fid, coverFid] = await Promise.all([
      send(media.file),
      media.isVideo ? send(cover) : undefined,
    ]);
    return { ...media, fid, coverFid };
  }

  /** Medias as phones send them: by their places, and new ones by their names. */
  async #describe(by: Phone, moment: TestMoment, medias: readonly Media[]) {
    const { thumbnails } = await this.#load(by, moment);
    const indexes = new Map(thumbnails.map(({ client_id, index }) => [client_id, index]));
    return medias.map((media) => {
      const index = indexes.get(media.clientId);
      if (index === undefined && !media.fid) return describeNew(media);
      // A media that the card shows goes by its present place there. One that has a fid but isn't
      // in the card goes with 999. That happens in #workTogether, when the partner's edit has
      // taken out the first photo before the phone, which has uploaded it too, finishes the
      // moment.
      return { index: index ?? 999, fid: media.fid, poster_fid: media.coverFid };
    });
  }

  async #load(by: Phone, moment: TestMoment) {
    const query = this.#getQuery(moment);
    const { successes } = await by.insist('GET moment/detail', query, undefined, true);
    return successes[0] as Card;
  }

  get #family() {
    return { family_id: this.familyId };
  }

  #getQuery({ id }: TestMoment) {
    return { ...this.#family, moment_id: id };
  }

  #getPlace({ id }: TestMoment) {
    return { space_id: this.familyId, parent_id: id };
  }
}

/** Notes what a change has made of a moment, and compares it with the server's answers. */
function settle(
  moment: TestMoment,
  next: Content | undefined,
  cards: readonly (Card | undefined)[],
  isSure = false,
) {
  // A success leaves one possible state, whatever the tries before it did. Without one, a missing
  // answer adds a possibility: a creation in doubt turns [undefined] into [undefined, content]. If
  // the phone is sure that nothing has happened, the states stay as they were.
  if (cards.length > 0) moment.states = [next];
  else if (!isSure) moment.states = [...moment.states, next];
  for (const card of cards) {
    if (card) moment.id = card.id;
    checkCard(moment, card);
  }
}

export function checkCard({ name, states, said }: TestMoment, card: Card | undefined) {
  const found = showCard(card);
  const expected = states.map(showContent);
  if (!expected.includes(found)) {
    throw new Error(`${name} is ${found}\n  instead of ${expected.join('\n  or ')}`);
  }
  if (!isThere(card)) return;
  // A comment is sent again when its answer is missing and may then stand there twice, so the
  // check asks only whether each text is present.
  const comments = new Set(card.comments.map(({ message }) => message));
  // The length of `said` is also the expected number of likes. This holds because #talk runs at
  // most once for a moment, and each parent likes it and writes one comment there.
  if (card.interactives[0]?.count !== said.length || said.some((text) => !comments.has(text))) {
    throw new Error(`${name} has lost likes or comments: ${JSON.stringify(card)}`);
  }
}

function showContent(content: Content | undefined) {
  if (!content) return 'nothing';
  const { text, time, medias } = content;
  const isWhole = medias.every(({ fid }) => fid);
  const files = medias.map(({ clientId, fid, coverFid }) => [clientId, fid, coverFid]);
  return JSON.stringify([
    isWhole ? MomentStatus.complete : MomentStatus.preCreated,
    text,
    time,
    files,
  ]);
}

function showCard(card: Card | undefined) {
  if (!isThere(card)) return 'nothing';
  const files = card.thumbnails.map(({ index, src_file_type, client_id, fid }) => {
    const video = card.videos.find((each) => each.index === index);
    // A video's own fid is found in `videos` under the same index, and its thumbnail carries the
    // cover's. This gives the order of fid and coverFid in showContent. Undefined values become
    // null in the JSON of both.
    return src_file_type === MediaType.video
      ? [client_id, video?.fid, fid]
      : [client_id, fid, undefined];
  });
  return JSON.stringify([card.status, card.content, card.publish_time, files]);
}

/**
 * As a callback of map it gets the media's place as its index. #describe passes the media alone,
 * and the index is then 0.
 */
function describeNew({ clientId, isVideo }: Media, index = 0) {
  return { index, src_file_type: isVideo ? MediaType.video : MediaType.photo, client_id: clientId };
}

function readFile({ name, size }: TestFile) {
  return Buffer.concat([Buffer.from(name), noise.subarray(0, size)]);
}

/**
 * Reading the first state is enough, because a step that leaves a second one either throws GivenUp
 * or is the last.
 */
function getContent({ states: [content] }: TestMoment) {
  if (!content) throw new Error('The moment is deleted');
  return content;
}

function ignoreGivenUp(error: unknown) {
  if (!(error instanceof GivenUp)) throw error;
}
