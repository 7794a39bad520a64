import type { Credentials, PhoneKeys } from '../server/phone_api';
import type { Settings } from './settings';
import { storage } from './storage';

/** The way of the phone's own components to the server, as long as there is a network. */
export class Server {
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

  /**
   * What signs while nobody is logged in. A server that has begun anew gives another one, and without
   * the server that of the last time serves.
   */
  async getGuest() {
    try {
      const { guest } = await this.ask<PhoneKeys>('register');
      storage.write('guest', guest);
      return guest;
    } catch (error) {
      const guest = storage.read<Credentials>('guest');
      if (guest) return guest;
      throw error;
    }
  }
}
