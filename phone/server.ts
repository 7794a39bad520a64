import type { PhoneKeys } from '../server/phone_api';
import type { Settings } from './settings';
import { storage } from './storage';

/** The way of the phone's own components to the server, as long as there is a network. */
export class Server {
  #keys: Promise<PhoneKeys> | undefined;

  constructor(private readonly settings: Settings) {}

  async ask<Answer>(path: string, body: object = {}): Promise<Answer> {
    if (this.settings.values.network === 'none') throw new Error('The phone has no network');
    const response = await fetch(`/phone/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
    const answer = await response.json().catch(() => ({}));
    if (!response.ok) throw new Error(answer.message ?? `The server answers ${response.status}`);
    return answer;
  }

  /** What every phone gets, with an account or without. */
  getKeys() {
    this.#keys ??= this.#register();
    return this.#keys;
  }

  /** A server that has begun anew gives others. */
  forgetKeys() {
    this.#keys = undefined;
  }

  /** Without the server the keys of the last time serve, and the next one asks anew. */
  async #register() {
    try {
      const keys = await this.ask<PhoneKeys>('register');
      storage.write('keys', keys);
      return keys;
    } catch (error) {
      this.#keys = undefined;
      const keys = storage.read<PhoneKeys>('keys');
      if (keys) return keys;
      throw error;
    }
  }
}
