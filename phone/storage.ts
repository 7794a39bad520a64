const prefix = 'phone/';

/** What the phone itself keeps. The app has its preferences in the same storage. */
export const storage = {
  read<Value>(key: string) {
    return parse<Value>(localStorage.getItem(prefix + key));
  },

  /** Without a value the key is forgotten. */
  write(key: string, value: unknown) {
    if (value === undefined) localStorage.removeItem(prefix + key);
    else localStorage.setItem(prefix + key, JSON.stringify(value));
  },

  /** Hears what other tabs with the same phone write. */
  follow<Value>(key: string, listener: (value: Value | undefined) => void) {
    addEventListener('storage', (event) => {
      if (event.key === prefix + key) listener(parse(event.newValue));
    });
  },
};

function parse<Value>(text: string | null): Value | undefined {
  return text === null ? undefined : JSON.parse(text);
}
