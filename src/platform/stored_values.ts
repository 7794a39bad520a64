/** Small values that outlive the page, under keys with a prefix of their own. */
export class StoredValues {
  /** What the full storage has refused, as JSON. It holds until the page ends. */
  readonly #unsaved = new Map<string, string>();

  constructor(private readonly prefix: string) {}

  read<Value = unknown>(key: string): Value | undefined {
    return parse(this.#unsaved.get(key) ?? localStorage.getItem(this.prefix + key));
  }

  /** Without a value the key is forgotten. */
  write(key: string, value: unknown) {
    this.#unsaved.delete(key);
    if (value === undefined) {
      localStorage.removeItem(this.prefix + key);
      return;
    }
    const text = JSON.stringify(value);
    try {
      localStorage.setItem(this.prefix + key, text);
    } catch (error) {
      this.#unsaved.set(key, text);
      reportError(error);
    }
  }

  /** Hears what other tabs write. */
  follow<Value>(key: string, listener: (value: Value | undefined) => void) {
    addEventListener('storage', (event) => {
      if (event.key === this.prefix + key) listener(parse(event.newValue));
    });
  }
}

function parse<Value>(text: string | null): Value | undefined {
  return text === null ? undefined : JSON.parse(text);
}
