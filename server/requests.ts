import type { FastifyRequest } from 'fastify';
import type { RecordOf } from '../src/toolkit/record';

/** Thrown where a request is refused, with the status of the answer. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
    /** What else the app is told. Its "code" is the status unless there is another one here. */
    readonly details: { code?: number; data?: object } = {},
  ) {
    super(message);
  }
}

/** How the app's calls are answered when all went well: some read "status", others "code". */
export function succeed(data: object = {}) {
  return { status: 200, code: 0, data, timestamp: Math.trunc(Date.now() / 1000) };
}

type With<Item, Name extends keyof Item> = Item & { [Key in Name]-?: NonNullable<Item[Key]> };

/** What a request brings, as a record. One of the wrong kinds or without a needed value is refused. */
export function read<Item, Name extends keyof Item = never>(
  type: RecordOf<Item> & { fromJson(json: unknown): unknown },
  sent: unknown,
  ...needed: Name[]
) {
  let item: Item;
  try {
    item = type.fromJson(sent) as Item;
  } catch (error) {
    throw new Refusal(400, String(error));
  }
  for (const name of needed) {
    if (item[name] === undefined) throw new Refusal(400, `"${String(name)}" is missing`);
  }
  return item as With<Item, Name>;
}

/** As `read`, for a list. */
export function readList<Item, Name extends keyof Item = never>(
  type: RecordOf<Item> & { fromJson(json: unknown): unknown },
  sent: unknown,
  ...needed: Name[]
) {
  if (!Array.isArray(sent)) throw new Refusal(400, 'A list is wanted');
  return sent.map((item) => read(type, item, ...needed));
}

/** The whole number that a query has, as a text since it may have 64 bits, or an empty one. */
export function checkNumber(text = '') {
  if (!/^(-?\d{1,19})?$/.test(text)) throw new Refusal(400, 'A whole number is wanted');
  return text;
}

/** How many of something a query wants. */
export function readSize(text: string, most = 20) {
  const size = Number(checkNumber(text));
  if (size < 1 || size > most) throw new Refusal(400, `A page has 1 to ${most}`);
  return size;
}

/** Refuses a list that no family needs, and for which everybody else would have to wait. */
export function checkCount(sent: unknown, most: number, message = `At most ${most} at once`) {
  if (Array.isArray(sent) && sent.length > most) throw new Refusal(400, message);
}

/** Refuses an id that no phone gives and that would only fill the disk. */
export function checkId(id = '') {
  if (id.length > 200) throw new Refusal(400, 'No id is so long');
}

/** Refuses a name that nobody has and that would only fill the disk. */
export function checkName(name = '') {
  if (name.length > 100) throw new Refusal(400, '名字最多100个字');
}

/** The address by which the caller reaches this server. */
export function getOrigin({ protocol, host }: FastifyRequest) {
  return `${protocol}://${host}`;
}

/** The address that the app loads a stored file from, by way of the media gateway. */
export function getStorageUrl(path: string) {
  return `http://storage.localhost${path}`;
}

/** Not every system knows the names that only browsers lead to this machine. */
export function toReachable(url: string) {
  return url.replace(/(?<=^http:\/\/)[\w.-]+\.localhost\b/, 'localhost');
}

/** For the request that another server didn't answer. */
export function failUpstream(error: unknown): never {
  throw new Refusal(502, String(error));
}
