/** One field of a record: its key in JSON, and how its value is read and written. */
interface Field<Value> {
  key: string;
  /** Fails for a value of another kind. */
  read(json: unknown): Value;
  write(value: Value): unknown;
}

// biome-ignore lint/suspicious/noExplicitAny: only values that a field has read come back to it
type Fields = Record<string, Field<any>>;

type Values<F> = { [Name in keyof F]?: F[Name] extends Field<infer Value> ? Value : never };

/** The class of a record. One that holds its own kind names it: `(): RecordOf<Comment> => Comment`. */
export type RecordOf<Item> = new () => Item;

export const text = (key: string) => plain(key, isText);
export const number = (key: string) => plain(key, (json) => typeof json === 'number');
export const integer = (key: string) =>
  plain(key, (json): json is number => Number.isInteger(json));
export const flag = (key: string) => plain(key, (json) => typeof json === 'boolean');
export const map = (key: string) => plain(key, isMap);

/** A record in the record. Its type comes from a function, as it may be declared further down. */
export function item<Item>(key: string, type: () => RecordOf<Item>): Field<Item> {
  return {
    key,
    read: (json) => {
      const record = type() as unknown as { fromJson(json: unknown): Item };
      return record.fromJson(check(key, json, isMap));
    },
    write: (value) => (value as BaseRecord).toJson(),
  };
}

export const texts = (key: string) => list(text(key));
export const items = <Item>(key: string, type: () => RecordOf<Item>) => list(item(key, type));

/** An entry that is null in JSON stays null. */
function list<Entry>({ key, read, write }: Field<Entry>): Field<(Entry | null)[]> {
  return {
    key,
    read: (json) => check(key, json, Array.isArray).map((entry) => orNull(entry, read)),
    write: (value) => value.map((entry) => orNull(entry, write)),
  };
}

function orNull<From, To>(value: From | null | undefined, convert: (value: From) => To) {
  return value === null || value === undefined ? null : convert(value);
}

function plain<Value>(key: string, isValue: (json: unknown) => json is Value): Field<Value> {
  return { key, read: (json) => check(key, json, isValue), write: (value) => value };
}

function check<Value>(key: string, json: unknown, isValue: (json: unknown) => json is Value) {
  // The value itself stays out of the message: it may be a secret.
  if (!isValue(json)) throw new TypeError(`"${key}" is of another kind: ${typeof json}`);
  return json;
}

function isText(json: unknown) {
  return typeof json === 'string';
}

export function isMap(json: unknown): json is Record<string, unknown> {
  return typeof json === 'object' && json !== null && !Array.isArray(json);
}

class BaseRecord {
  /** The fields by their names, in the order in which they are written. */
  static readonly table: [name: string, field: Fields[string]][] = [];

  /** A new record with these values. */
  static of<Item extends BaseRecord>(this: new () => Item, values: Partial<Item>): Item {
    return Object.assign(new this(), values);
  }

  /** Reads a record from a JSON object. Absent and null are no value; keys unknown to it are skipped. */
  static fromJson<Item extends BaseRecord>(this: new () => Item, json: unknown): Item {
    if (!isMap(json)) throw new TypeError('A record is read from a JSON object');
    const record = new this();
    const values = record as Record<string, unknown>;
    for (const [name, { key, read }] of record.#table) {
      values[name] = orNull(json[key], read) ?? undefined;
    }
    return record;
  }

  /** A JSON object with every key of the record, null where it has no value. */
  toJson(): Record<string, unknown> {
    const json: Record<string, unknown> = {};
    const values = this as Record<string, unknown>;
    for (const [name, { key, write }] of this.#table) {
      json[key] = orNull(values[name], write);
    }
    return json;
  }

  /** For `JSON.stringify`, which would write the fields by their names otherwise. */
  toJSON() {
    return this.toJson();
  }

  get #table() {
    return (this.constructor as typeof BaseRecord).table;
  }
}

type RecordClass<F, Parent extends typeof BaseRecord> = Omit<Parent, 'prototype'> &
  (new () => Values<F> & InstanceType<Parent>);

/**
 * Makes the class of a record from the table of its fields. They come before those of a parent, or
 * take the place of the parent's field of the same name.
 */
export function record<F extends Fields, Parent extends typeof BaseRecord = typeof BaseRecord>(
  fields: F,
  parent: Parent = BaseRecord as Parent,
) {
  const own = Object.entries(fields);
  const inherited = new Set(parent.table.map(([name]) => name));
  const added = own.filter(([name]) => !inherited.has(name));
  return class extends (parent as typeof BaseRecord) {
    static override readonly table = [...new Map([...added, ...parent.table, ...own])];
  } as unknown as RecordClass<F, Parent>;
}
