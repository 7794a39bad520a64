/** The fields of a message in the order of their numbers: texts, whole numbers from 0 on, and messages. */
export type ProtoFields = readonly (readonly [
  number: number,
  value: string | number | ProtoFields,
])[];

/** Writes a message of Protocol Buffers. */
export function writeProto(fields: ProtoFields): Uint8Array<ArrayBuffer> {
  const bytes: number[] = [];
  const writeNumber = (value: number) => {
    let rest = value;
    for (; rest > 127; rest = Math.floor(rest / 128)) bytes.push((rest % 128) + 128);
    bytes.push(rest);
  };
  for (const [number, value] of fields) {
    if (typeof value === 'number') {
      writeNumber(number * 8 + wireTypes.number);
      writeNumber(value);
    } else {
      const content =
        typeof value === 'string' ? new TextEncoder().encode(value) : writeProto(value);
      writeNumber(number * 8 + wireTypes.bytes);
      writeNumber(content.length);
      bytes.push(...content);
    }
  }
  return new Uint8Array(bytes);
}

const wireTypes = { number: 0, eightBytes: 1, bytes: 2, fourBytes: 5 };

/** Reads a message of Protocol Buffers, and gives its fields by their numbers. */
export class ProtoReader {
  readonly #numbers = new Map<number, bigint>();
  readonly #contents = new Map<number, Uint8Array[]>();
  #offset = 0;

  constructor(private readonly bytes: Uint8Array) {
    while (this.#offset < bytes.length) this.#readField();
  }

  /** A 32-bit number. Of several the last one counts. */
  getNumber(number: number) {
    const value = this.#numbers.get(number);
    return value === undefined ? undefined : Number(BigInt.asIntN(32, value));
  }

  getTexts(number: number) {
    const decoder = new TextDecoder();
    return this.#getContents(number).map((content) => decoder.decode(content));
  }

  getMessages(number: number) {
    return this.#getContents(number).map((content) => new ProtoReader(content));
  }

  #getContents(number: number) {
    return this.#contents.get(number) ?? [];
  }

  #readField() {
    const key = Number(this.#readNumber());
    const number = Math.floor(key / 8);
    switch (key % 8) {
      case wireTypes.number:
        this.#numbers.set(number, this.#readNumber());
        return;
      case wireTypes.bytes: {
        const content = this.#take(Number(this.#readNumber()));
        this.#contents.set(number, [...this.#getContents(number), content]);
        return;
      }
      case wireTypes.eightBytes:
        this.#take(8);
        return;
      case wireTypes.fourBytes:
        this.#take(4);
        return;
      default:
        throw new Error(`Field ${number} is of an unknown kind`);
    }
  }

  #readNumber() {
    let value = 0n;
    for (let shift = 0n; shift < 70n; shift += 7n) {
      const [byte = 0] = this.#take(1);
      value |= BigInt(byte & 127) << shift;
      if (byte < 128) return value;
    }
    throw new Error('A number has no end');
  }

  #take(length: number) {
    const end = this.#offset + length;
    if (end > this.bytes.length) throw new Error('The message ends too early');
    const taken = this.bytes.subarray(this.#offset, end);
    this.#offset = end;
    return taken;
  }
}
