import { createHash } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Random } from '../../phone/gallery/random';
import { encrypt } from '../../server/cipher';
import type { Credentials, LoginAnswer } from '../../server/phone_api';
import { sign } from '../../server/signature';
import type { Disk } from './disk';
import type { Servers } from './servers';

/** Smaller than those of phones, so that small files have several. */
const pieceSize = 200_000;

/** How long the app waits for an answer, in milliseconds. */
const patience = 5000;

/** With the pauses between them, more than a minute. */
const maxTries = 600;

interface Answer {
  readonly code: number;
  readonly message?: string;
  // biome-ignore lint/suspicious/noExplicitAny: each call has another one.
  readonly data?: any;
}

type Query = Readonly<Record<string, string>>;

/** Somebody's phone, with a bad network. */
export class Phone {
  /** How often it was refused for the full disk, and how often it got no answer. */
  refusals = 0;
  silences = 0;

  constructor(
    /** Without a "/". */
    readonly id: string,
    private readonly servers: Servers,
    private readonly disk: Disk,
    private readonly random: Random,
    private readonly credentials: Credentials,
  ) {}

  /** Gives nothing where no answer comes: the server may have done it all the same. */
  async ask(
    call: string,
    query: Query = {},
    sent?: object,
    stop = new AbortController().signal,
  ): Promise<Answer | undefined> {
    const { random } = this;
    const url = await this.servers.find(random);
    const since = Date.now();
    const isPiece = sent instanceof Uint8Array;
    const isBrokenOff = isPiece && random.next() < 0.05;
    const isLost = random.next() < 0.03;
    const limit = AbortSignal.timeout(isBrokenOff ? random.count(0, 5) : patience);
    const [method, path = ''] = call.split(' ');
    const vcode = String(Math.trunc(Date.now() / 1000));
    let answer: Answer;
    try {
      const response = await fetch(
        `${url}/api${path.startsWith('/') ? '' : '/1/vog/'}${path}?${new URLSearchParams(query)}`,
        {
          method,
          signal: AbortSignal.any([limit, stop]),
          headers: {
            'x-u-qts-wg': this.credentials.ticket,
            'x-u-vcode': vcode,
            'x-u-sign-wg': await sign(this.credentials.secret, vcode),
            ...(sent && { 'content-type': `application/${isPiece ? 'octet-stream' : 'json'}` }),
          },
          body: isPiece ? new Uint8Array(sent) : JSON.stringify(sent),
        },
      );
      answer = (await response.json()) as Answer;
    } catch {
      if (limit.aborted && !isBrokenOff) throw new Error(`"${call}" takes too long`);
      this.silences++;
      return undefined;
    }
    if (isLost) return undefined;
    if (answer.code >= 500) {
      if (!this.disk.wasFull(since, isPiece)) throw new Error(`"${call}" fails: ${answer.message}`);
      this.refusals++;
    }
    return answer;
  }

  /**
   * Asks until there is a success, and now and then two servers at once. Only with a full disk a
   * phone may give up. Whether it then knows that nothing has happened is `isSure`.
   */
  async insist(call: string, query: Query, sent?: object, isPatient = false) {
    let isSure = true;
    for (let i = 0; i < maxTries; i++) {
      const count = this.random.next() < 0.1 ? 2 : 1;
      const asked = Array.from({ length: count }, () => this.ask(call, query, sent));
      const answers = await Promise.all(asked);
      const successes = answers.filter((answer) => answer?.code === 0);
      if (successes.length > 0) return { successes: successes.map((answer) => answer?.data) };
      if (answers.includes(undefined)) isSure = false;
      for (const answer of answers) {
        if (answer && answer.code < 500) throw new Error(`"${call}" is refused: ${answer.message}`);
      }
      const isRefused = answers.some(Boolean);
      if (isRefused && !isPatient && this.random.next() < 0.5) return { successes: [], isSure };
      await sleep(this.random.between(0, 200));
    }
    throw new Error(`"${call}" never succeeds`);
  }

  /**
   * Sends a file as the phone's uploader does, and gives its id. Once it is stopped it gives none,
   * and drops what it has sent.
   */
  async upload(
    place: { readonly space_id: string; readonly parent_id: string },
    file: Buffer,
    stop?: AbortSignal,
  ) {
    const hash = createHash('sha256').update(file).digest('hex');
    const description = { ...place, hash, size: file.length, content_type: 'image/jpeg' };
    let uploadId = '';
    const send = async () => {
      const begun = await this.ask('POST file/upload/pre', {}, description, stop);
      if (begun?.code !== 0 || begun.data.fid) return begun;
      const { upload_id } = begun.data;
      uploadId = upload_id;
      for (let { offset } = begun.data; offset < file.length; ) {
        const query = { upload_id, offset: String(offset) };
        const piece = file.subarray(offset, offset + pieceSize);
        const next = await this.ask('POST file/upload/auth', query, piece, stop);
        if (next?.code !== 0) return next;
        if (next.data.offset <= offset) throw new Error('A piece was not taken');
        offset = next.data.offset;
      }
      return this.ask('POST file/upload/finish', {}, { upload_id }, stop);
    };
    for (let i = 0; i < maxTries; i++) {
      const answer = await send();
      if (answer?.code === 0) return { fid: String(answer.data.fid), hash };
      if (stop?.aborted) {
        if (uploadId) await this.ask('POST file/upload/status', {}, { upload_id: uploadId });
        return undefined;
      }
      if (answer && answer.code < 500) throw new Error(`An upload is refused: ${answer.message}`);
      await sleep(this.random.between(0, 200));
    }
    throw new Error('An upload never succeeds');
  }

  /** The hash of what the server gives out as a file. */
  async hashFile(fid: string) {
    const { ticket, secret } = this.credentials;
    const token = await encrypt(secret, `time=${Math.trunc(Date.now() / 1000)}`);
    const url = await this.servers.find(this.random);
    const answer = await fetch(`${url}/files/${fid}`, {
      headers: { cookie: `__uus=${ticket}.${token}` },
    });
    const content = Buffer.from(await answer.arrayBuffer());
    return answer.ok ? createHash('sha256').update(content).digest('hex') : answer.status;
  }
}

/** Logs in at a server that nobody kills yet. */
export async function logIn(url: string, phoneNumber: string) {
  const post = async (path: string, sent: object) => {
    const headers = { 'content-type': 'application/json' };
    const answer = await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(sent) });
    return answer.json();
  };
  const { smsCode } = (await post('/phone/sms_code', { phoneNumber })) as { smsCode: string };
  const answer = (await post('/phone/login', { phoneNumber, smsCode })) as LoginAnswer;
  if (!answer.credentials) throw new Error(`Nobody can log in: ${answer.message}`);
  return answer.credentials;
}
