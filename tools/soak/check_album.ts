import { readdirSync } from 'node:fs';
import { Database } from '../../server/database';
import { type Card, checkCard, type Parent, type TestMoment } from './parent';
import type { Phone } from './phone';

/** A family as its phones have left it. */
interface TestFamily {
  readonly familyId: string;
  readonly phones: readonly Phone[];
  readonly parents: readonly Parent[];
}

/** Compares what a server gives out with what the phones know. Gives whatever is wrong. */
export async function checkFamily({ familyId, phones: [phone], parents }: TestFamily) {
  const faults: string[] = [];
  if (!phone) throw new Error('A family has no phone');
  const cards: Card[] = [];
  for (let page = 0; page < 1000; page++) {
    const rank = cards.at(-1)?.rank ?? '';
    const query = { family_id: familyId, method: 'up', rank };
    const { successes } = await phone.insist('GET moment', query);
    const { items } = successes[0] as { items: Card[] };
    if (items.length === 0) break;
    cards.push(...items);
  }

  const moments = new Map<string, TestMoment>();
  for (const moment of parents.flatMap((parent) => parent.moments))
    moments.set(moment.name, moment);
  const found = new Map<string, Card>();
  for (const card of cards) {
    const [name = ''] = /p\d+\.\d+\./.exec(JSON.stringify(card)) ?? [];
    if (found.has(name)) faults.push(`${name} is there twice`);
    if (!moments.has(name)) faults.push(`Nobody has published ${JSON.stringify(card)}`);
    found.set(name, card);
  }
  for (const [name, moment] of moments) {
    try {
      checkCard(moment, found.get(name));
    } catch (error) {
      faults.push(String(error));
    }
  }

  const hashes = new Map(parents.flatMap((parent) => [...parent.hashes]));
  const shown = cards.flatMap((card) => [...card.thumbnails, ...card.videos]);
  const fids = new Set(shown.flatMap(({ fid }) => fid ?? []));
  for (const fid of fids) {
    const hash = await phone.hashFile(fid);
    if (hash !== hashes.get(fid)) faults.push(`The file ${fid} gives ${hash}`);
  }
  return { faults, moments: cards.length, files: fids.size };
}

/** Compares the database with the files' folder. */
export function checkData(dataPath: string) {
  const database = new Database(dataPath);
  const list = (sql: string, ...values: string[]) =>
    database.all<{ fid: string }>(sql, ...values).map(({ fid }) => fid);
  const onDisk = JSON.stringify(readdirSync(`${dataPath}-files`));
  const left = {
    'a broken database': database
      .all<{ integrity_check: string }>('PRAGMA integrity_check')
      .map(({ integrity_check }) => integrity_check)
      .filter((text) => text !== 'ok'),
    'files that no row names': list(
      `SELECT value AS fid FROM json_each(?) WHERE value NOT IN (SELECT fid FROM files)
        AND value NOT IN (SELECT upload_id FROM uploads JOIN moments USING (moment_id) WHERE status <> 0)`,
      onDisk,
    ),
    'rows without a file': list(
      'SELECT fid FROM files WHERE fid NOT IN (SELECT value FROM json_each(?))',
      onDisk,
    ),
    'files that no moment shows': list(
      `SELECT fid FROM files LEFT JOIN moments USING (moment_id)
      WHERE coalesce(status, 0) = 0 OR (status = 1 AND NOT instr(medias, fid))`,
    ),
    'likes, comments or notices of deleted moments': list(
      `SELECT moment_id AS fid FROM (
        SELECT moment_id FROM interactions UNION SELECT moment_id FROM notices
      ) LEFT JOIN moments USING (moment_id) WHERE coalesce(status, 0) = 0`,
    ),
    'moments that were added twice': list(
      `SELECT moment_id AS fid FROM commands WHERE action_type = 'ADD'
      GROUP BY moment_id HAVING count(*) > 1`,
    ),
    'commands that phones drop as old': list(
      `SELECT pos AS fid FROM (
        SELECT pos, action_time - lag(action_time) OVER (PARTITION BY family_id ORDER BY pos) AS step
        FROM commands
      ) WHERE step <= 0`,
    ),
  };
  database.close();
  return Object.entries(left).flatMap(([what, ids]) =>
    ids.length > 0 ? `There are ${what}: ${ids.slice(0, 5).join(', ')} (${ids.length})` : [],
  );
}
