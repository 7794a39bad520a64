import type { Database } from './database';
import type { Family, Member } from './families';
import type { Comment, Talk } from './interactions';
import type { Phones } from './phones';

/** What somebody is told of a like or comment of somebody else. */
interface Notice {
  /** Grows with each notice. */
  readonly pos: number;
  readonly momentId: string;
  readonly fromUid: string;
  /** A like has none. */
  readonly commentId: string | null;
  /** Whose comment it answers. */
  readonly answeredUid: string | null;
  /** The comment, until it is deleted. */
  readonly content: string | null;
  readonly createdAt: number;
}

/** What the members of families hear of likes and comments. */
export class Notices {
  readonly #database: Database;
  readonly #phones: Phones;

  constructor(database: Database, phones: Phones) {
    this.#database = database;
    this.#phones = phones;
  }

  /** Tells the moment's author of a like or comment, and whoever is answered, if they are still here. */
  add({ members }: Family, me: Member, { familyId, momentId, uid }: Talk, comment?: Comment) {
    const uids = members
      .map((member) => member.uid)
      .filter((each) => each !== me.uid && [uid, comment?.answered?.uid].includes(each));
    for (const each of uids) {
      this.#database.run(
        `INSERT INTO notices (family_id, uid, moment_id, from_uid, comment_id, answered_uid, content,
          created_at, is_read)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?, 0)`,
        ...[familyId, each, momentId, me.uid, comment?.commentId, comment?.answered?.uid],
        ...[comment?.text, Date.now()],
      );
    }
    const place = { family_id: familyId, moment_id: momentId };
    const msgs = JSON.stringify({ send_user_id: me.uid, extra: { custom_extra: place } });
    this.#database.afterCommit(() => this.#phones.tell(uids, 'vog_im', { data: { msgs } }));
  }

  withdrawLike(me: Member, { momentId }: Talk) {
    this.#database.run(
      'DELETE FROM notices WHERE moment_id = ? AND from_uid = ? AND comment_id IS NULL',
      ...[momentId, me.uid],
    );
  }

  clearComment({ momentId }: Talk, { commentId }: Comment) {
    this.#database.run(
      'UPDATE notices SET content = NULL WHERE moment_id = ? AND comment_id = ?',
      ...[momentId, commentId],
    );
  }

  /** How many somebody hasn't read, and from whom the newest of them is. */
  countUnread(familyId: string, { uid }: Member) {
    const unread = this.#database.get<{ count: number; fromUid: string | null }>(
      // With "max", the other columns are those of the row that has it.
      `SELECT count(*) AS count, from_uid AS fromUid, max(pos) FROM notices
      WHERE family_id = ? AND uid = ? AND is_read = 0`,
      ...[familyId, uid],
    );
    return unread ?? { count: 0, fromUid: null };
  }

  markRead(familyId: string, { uid }: Member) {
    this.#database.run(
      'UPDATE notices SET is_read = 1 WHERE family_id = ? AND uid = ? AND is_read = 0',
      ...[familyId, uid],
    );
  }

  /** Newest first, those below a position. */
  list(familyId: string, { uid }: Member, size: number, maxPos: string) {
    return this.#database.all<Notice>(
      `SELECT pos, moment_id AS momentId, from_uid AS fromUid, comment_id AS commentId,
        answered_uid AS answeredUid, content, created_at AS createdAt
      FROM notices WHERE family_id = ? AND uid = ? AND pos < ? ORDER BY pos DESC LIMIT ?`,
      ...[familyId, uid, maxPos || Number.MAX_SAFE_INTEGER, size],
    );
  }
}
