import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Database } from '../../server/database';
import type { Media } from '../../server/moment_medias';

interface MomentRow {
  readonly familyId: string;
  readonly status: number;
  readonly medias: string;
}

/**
 * The moments on a server's disk, of all families or one, each with the SHA-256 of its photos and
 * videos in their order.
 */
export function listMoments(dataPath: string, id?: string) {
  const database = new Database(dataPath);
  const rows = database.all<MomentRow>(
    'SELECT family_id AS familyId, status, medias FROM moments WHERE status <> 0 ORDER BY rowid',
  );
  database.close();
  const hashFile = (fid: string) =>
    createHash('sha256')
      .update(readFileSync(join(`${dataPath}-files`, fid)))
      .digest('hex');
  const wanted = rows.filter(({ familyId }) => !id || familyId === id);
  return wanted.map(({ familyId, status, medias }) => {
    const files = (JSON.parse(medias) as Media[]).map(({ file }) => file && hashFile(file.fid));
    return { familyId, status, files };
  });
}
