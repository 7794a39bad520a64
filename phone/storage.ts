const prefix = 'phone/';

/** What the phone itself keeps. The app has its preferences in the same storage. */
export const storage = {
  read<Value>(key: string): Value | undefined {
    const text = localStorage.getItem(prefix + key);
    return text === null ? undefined : JSON.parse(text);
  },

  /** Without a value the key is forgotten. */
  write(key: string, value: unknown) {
    if (value === undefined) localStorage.removeItem(prefix + key);
    else localStorage.setItem(prefix + key, JSON.stringify(value));
  },
};
