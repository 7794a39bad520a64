import { randomUUID } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import type { PushMessage } from '../src/platform/host_api/host_api';

const heartbeat = 20_000;

interface Phone {
  readonly uid: string;
  readonly ticket: string;
  readonly stream: ServerResponse;
}

/** The phones that listen for messages. */
export class Phones {
  readonly #phones = new Set<Phone>();

  /** Keeps an answer open as a stream of events, until the phone goes or logs out. */
  connect(phone: Phone) {
    const { stream } = phone;
    stream.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' });
    // The phone takes the first bytes as the word that it is connected.
    stream.write(':\n\n');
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
  push(uid: string, message: PushMessage) {
    const phones = [...this.#phones].filter((phone) => phone.uid === uid);
    for (const { stream } of phones) stream.write(`data: ${JSON.stringify(message)}\n\n`);
    return phones.length;
  }

  /** Sends the album's own news to some accounts. */
  tell(uids: readonly string[], channelId: string, news: object, seq = Date.now()) {
    const data = JSON.stringify(news);
    const message = { channelId, pushId: randomUUID(), appId: 'vog', data, isSorted: false, seq };
    for (const uid of uids) this.push(uid, message);
  }

  disconnect(ticket: string) {
    for (const phone of this.#phones) {
      if (phone.ticket !== ticket) continue;
      this.#phones.delete(phone);
      phone.stream.end();
    }
  }
}
