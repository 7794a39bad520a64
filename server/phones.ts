import { randomUUID } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import { maxLogins } from './accounts';
import type { PhoneMessage } from './phone_api';

const heartbeat = 20_000;

/** How much waits for a phone that has stopped reading, in bytes. */
const longestQueue = 1_000_000;

interface Phone {
  readonly uid: string;
  readonly ticket: string;
  readonly stream: ServerResponse;
}

/** The phones that listen for messages. */
export class Phones {
  readonly #phones = new Set<Phone>();

  /**
   * Keeps an answer open as a stream of events, until the phone goes or logs out. It begins with what
   * the phone has missed, or with the place from which on it misses nothing. An account has no more
   * streams than logins: the oldest ends for a new one.
   */
  connect(phone: Phone, start: readonly PhoneMessage[] | number) {
    const { stream } = phone;
    const others = this.#findOf(phone.uid);
    const [oldest] = others;
    if (oldest && others.length >= maxLogins) {
      this.#phones.delete(oldest);
      oldest.stream.destroy();
    }
    stream.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    // The phone takes the first bytes as the word that it is connected.
    stream.write(':\n\n');
    if (typeof start === 'number') stream.write(`event: place\ndata: ${start}\n\n`);
    else for (const message of start) send(phone, toEvent(message));
    const timer = setInterval(() => {
      // After a logout the stream closes only once the phone has read all of it.
      if (!stream.writableEnded) stream.write(':\n\n');
    }, heartbeat);
    this.#phones.add(phone);
    stream.on('close', () => {
      clearInterval(timer);
      this.#phones.delete(phone);
    });
  }

  /** Sends a message to all phones of an account and tells how many there are. */
  push(uid: string, message: PhoneMessage) {
    const phones = this.#findOf(uid);
    // Phones that have stopped reading share what waits for them.
    const event = toEvent(message);
    for (const phone of phones) send(phone, event);
    return phones.length;
  }

  /** Sends the album's own news to some accounts. */
  tell(uids: readonly string[], channelId: string, news: object) {
    const message = createMessage(channelId, news);
    for (const uid of uids) this.push(uid, message);
  }

  disconnect(ticket: string) {
    for (const phone of this.#phones) {
      if (phone.ticket !== ticket) continue;
      this.#phones.delete(phone);
      phone.stream.end();
    }
  }

  #findOf(uid: string) {
    return [...this.#phones].filter((phone) => phone.uid === uid);
  }
}

/** The album's own news, as phones get it. */
export function createMessage(channelId: string, news: object): PhoneMessage {
  const data = JSON.stringify(news);
  return { channelId, pushId: randomUUID(), appId: 'vog', data, isSorted: false, seq: Date.now() };
}

const toEvent = (message: PhoneMessage) => `data: ${JSON.stringify(message)}\n\n`;

function send({ stream }: Phone, event: string) {
  // The phone opens another one and asks for what it has missed.
  if (stream.writableLength > longestQueue) stream.destroy();
  else stream.write(event);
}
