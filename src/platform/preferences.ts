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
    localStorage.setItem(prefix + key, JSON.stringify(value));
  },

  remove(key: string) {
    localStorage.removeItem(prefix + key);
  },
};

/** The phone in the browser keeps its own things in the same storage. */
const prefix = 'preference/';

/** The value under the key, undefined when there is none. One of another kind fails. */
function read<T>(key: string, isWanted: (value: unknown) => value is T): T | undefined {
  const text = localStorage.getItem(prefix + key);
  if (text === null) return undefined;
  const value: unknown = JSON.parse(text);
  if (!isWanted(value)) throw new TypeError(`The preference "${key}" is of another kind: ${text}`);
  return value;
}
