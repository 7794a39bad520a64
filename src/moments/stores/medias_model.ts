import { openDatabase } from '../../platform/database';
import type { MediaItem } from '../media/media_item';
import { runOnce } from './run_once';
import { readMedia, writeMedia } from './stored_media';

const create = `
  CREATE TABLE medias (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    family_id TEXT,
    media_content TEXT
  )`;

interface MediaRow {
  readonly family_id: string;
  readonly media_content: string;
}

/** Medias of the gallery that were found for the families, until they are published or looked for anew. */
export class MediasModel {
  readonly #medias = new Map<string, MediaItem[]>();
  readonly #open = runOnce(() => this.#load());

  constructor(private readonly name: string) {}

  /** There is no list for a family without medias. */
  async getMedias(familyId: string) {
    await this.#open();
    return this.#medias.get(familyId);
  }

  /** The family's earlier medias stay in the file, unless they are deleted first. */
  async insertMedias(familyId: string, medias: MediaItem[]) {
    const database = await this.#open();
    this.#medias.set(familyId, medias);
    const sql = 'INSERT INTO medias (family_id, media_content) VALUES (?, ?)';
    await database.batch(medias.map((media) => ({ sql, values: [familyId, writeMedia(media)] })));
  }

  async deleteMedias(familyId: string) {
    const database = await this.#open();
    this.#medias.delete(familyId);
    await database.run('DELETE FROM medias WHERE family_id = ?', [familyId]);
  }

  async #load() {
    const database = await openDatabase(`${this.name}_medias`, create);
    const rows = await database.all<MediaRow>('SELECT * FROM medias ORDER BY id');
    for (const { family_id: familyId, media_content: text } of rows) {
      try {
        const media = readMedia(text);
        const medias = this.#medias.get(familyId);
        if (medias) medias.push(media);
        else this.#medias.set(familyId, [media]);
      } catch (error) {
        // The others are fine.
        reportError(error);
      }
    }
    return database;
  }
}
