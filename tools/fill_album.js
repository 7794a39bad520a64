import { runnerImport } from 'vite';

const momentsPerFamily = 10_000;

/**
 * A photo as the server keeps it with its moment.
 * @type {import('../server/moment_medias').Media}
 */
const media = {
  index: 0,
  isVideo: false,
  clientId: '0123456789abcdef/12345',
  file: {
    fid: '01234567-89ab-cdef-0123-456789abcdef',
    type: 'image/jpeg',
    size: 2_000_000,
    width: 1600,
    height: 1200,
    duration: null,
  },
};

const kids = JSON.stringify([{ kidId: '1', nickname: '小禾', bornedDate: 0 }]);

/**
 * Fills a new album with families of 10,000 moments. Each phone is that of a mother who has logged in.
 * @param {string} path
 * @param {number} familyCount
 * @param {number} phoneCount
 * @param {number} [familiesPerPhone]
 */
export async function fillAlbum(path, familyCount, phoneCount, familiesPerPhone = 1) {
  /** @type {{ module: typeof import('../server/database') }} */
  const { module } = await runnerImport('server/database.ts');
  const database = new module.Database(path);
  const phones = Array.from({ length: phoneCount }, (_, i) => ({
    uid: `${i}`,
    familyId: `family ${i % familyCount}`,
    familyIds: Array.from(
      { length: familiesPerPhone },
      (_, next) => `family ${(i + next) % familyCount}`,
    ),
    ticket: `ticket ${i}`,
    secret: `secret ${i}`,
  }));
  database.transaction(() => {
    for (const { uid, familyIds, ticket, secret } of phones) {
      database.run("INSERT INTO accounts VALUES (?1, ?1, ?1, '', 0, 0)", uid);
      database.run('INSERT INTO logins VALUES (?, ?, ?)', ticket, uid, secret);
      for (const familyId of familyIds) {
        database.run("INSERT OR IGNORE INTO families VALUES (?, ?, ?, '[]')", familyId, uid, kids);
        database.run(
          `INSERT INTO members (family_id, uid, role_type, nickname, created_at, updated_at)
          VALUES (?1, ?2, 'mother', ?2, 0, 0)`,
          ...[familyId, uid],
        );
      }
    }
    database.run(
      `WITH RECURSIVE hours (hour) AS (SELECT 1 UNION ALL SELECT hour + 1 FROM hours WHERE hour < ?)
      INSERT INTO moments
      SELECT hex(randomblob(16)), family_id, 'a/' || hour, created_by, 1, hour * 3600000,
        hour * 3600000 * 1048576, '今天笑了', ?, 3, 0, (hour + 48) * 3600000
      FROM hours, families`,
      ...[momentsPerFamily, JSON.stringify([media, media, media])],
    );
    // All members like each moment and say something.
    database.run(
      `INSERT INTO interactions
      SELECT moment_id, likes, comments, 1
      FROM moments JOIN (
        SELECT family_id, json_group_array(uid) AS likes, json_group_array(json_object(
          'commentId', uid, 'uid', uid, 'text', '真可爱', 'createdAt', 0
        )) AS comments
        FROM members GROUP BY family_id
      ) USING (family_id)`,
    );
  });
  database.close();
  return phones;
}
