import { StoredValues } from './stored_values';

/** The phone in the browser keeps its own things in the same storage. */
const values = new StoredValues('preference/');

/** Small values that outlive the app. What was written is read back at once. */
export const preferences = {
  getBool: (key: string) => read(key, (value) => typeof value === 'boolean'),
  getInt: (key: string) => read(key, (value): value is number => Number.isInteger(value)),
  getDouble: (key: string) => read(key, (value) => typeof value === 'number'),
  getString: (key: string) => read(key, (value) => typeof value === 'string'),
  getStringList: (key: string) =>
    read(
      key,
      (value): value is string[] =>
        Array.isArray(value) && value.every((entry) => typeof entry === 'string'),
    ),

  set(key: string, value: boolean | number | string | string[]) {
    values.write(key, value);
  },

  remove(key: string) {
    values.write(key, undefined);
  },
};

/** The value under the key, undefined when there is none. One of another kind fails. */
function read<T>(key: string, isWanted: (value: unknown) => value is T): T | undefined {
  const value = values.read(key);
  if (value === undefined || isWanted(value)) return value;
  throw new TypeError(`The preference "${key}" is of another kind: ${JSON.stringify(value)}`);
}
