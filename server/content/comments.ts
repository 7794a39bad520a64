/*
 * Keeps comments, answers and likes in three SQLite tables and fills them with samples when the
 * commented item has none. The number of likes is stored with the comment, while a row for each
 * reader and comment records who gave one. Both have to change together, so like and unlike pass
 * the number of rows they changed on to the stored total. Callers check with has that a comment
 * exists before they change it.
 */
import { randomUUID } from 'node:crypto';
import type { Database } from '../database';
import { commentedItemId, sampleComments } from './comments_samples';

/**
 * A stored comment with two columns that getPage computes. is_liked is 0 or 1, as SQLite has no
 * booleans.
 */
interface CommentRow {
  readonly comment_id: string;
  readonly user_name: string;
  readonly avatar: string | null;
  readonly message: string;
  readonly likes: number;
  readonly create_time: number;
  readonly is_liked: number;
  readonly reply_count: number;
}

interface ReplyRow {
  readonly reply_id: string;
  readonly user_name: string;
  readonly message: string;
  readonly create_time: number;
}

/**
 * These texts go straight into the SQL, since a sort order can't be bound as a parameter. Only the
 * keys may come from a caller.
 */
const orders = {
  query: 'create_time DESC',
  hot: 'likes DESC, create_time DESC',
};

export type CommentOrder = keyof typeof orders;

/** The comments on articles, with their answers and likes. Whoever reads them is known by an id. */
export class Comments {
  readonly #database: Database;

  constructor(database: Database) {
    this.#database = database;
    // In one transaction, a failure halfway leaves no samples behind, and the next start finds the
    // count at 0 and tries again.
    database.transaction(() => {
      if (this.count(commentedItemId) === 0) this.#addSamples();
    });
  }

  count(itemId: string) {
    const sql = 'SELECT count(*) AS total FROM article_comments WHERE item_id = ?';
    return this.#database.get<{ total: number }>(sql, itemId)?.total ?? 0;
  }

  has(itemId: string, commentId: string) {
    const sql = 'SELECT 1 FROM article_comments WHERE item_id = ? AND comment_id = ?';
    return this.#database.get(sql, itemId, commentId) !== undefined;
  }

  getPage(itemId: string, reader: string, order: CommentOrder, start: number, size: number) {
    return this.#database.all<CommentRow>(
      `SELECT *,
        EXISTS (SELECT 1 FROM article_likes AS mine
          WHERE mine.comment_id = comments.comment_id AND reader = ?) AS is_liked,
        (SELECT count(*) FROM article_replies AS replies
          WHERE replies.comment_id = comments.comment_id) AS reply_count
      FROM article_comments AS comments WHERE item_id = ?
      ORDER BY ${orders[order]} LIMIT ? OFFSET ?`,
      ...[reader, itemId, size, start],
    );
  }

  /** The newest first. */
  getReplies(commentId: string, size: number) {
    // rowid decides between answers of the same millisecond: the one inserted later comes first.
    return this.#database.all<ReplyRow>(
      `SELECT * FROM article_replies WHERE comment_id = ?
      ORDER BY create_time DESC, rowid DESC LIMIT ?`,
      ...[commentId, size],
    );
  }

  /** Nobody counts twice. */
  like(commentId: string, reader: string) {
    const sql = 'INSERT OR IGNORE INTO article_likes (comment_id, reader) VALUES (?, ?)';
    // The first like inserts 1 row and adds 1. A repeated one is ignored, gives 0 and leaves the
    // total alone.
    this.#count(commentId, this.#database.run(sql, commentId, reader));
  }

  unlike(commentId: string, reader: string) {
    const sql = 'DELETE FROM article_likes WHERE comment_id = ? AND reader = ?';
    // Without a like there is no row to delete, so the total stays as it is.
    this.#count(commentId, -this.#database.run(sql, commentId, reader));
  }

  /** Gives its id. */
  reply(commentId: string, userName: string, message: string, createTime = Date.now()) {
    const id = randomUUID();
    this.#database.run(
      `INSERT INTO article_replies (reply_id, comment_id, user_name, message, create_time)
      VALUES (?, ?, ?, ?, ?)`,
      ...[id, commentId, userName, message, createTime],
    );
    return id;
  }

  /**
   * The total can't be recounted from article_likes, because samples start with likes that have no
   * rows there.
   */
  #count(commentId: string, change: number) {
    const sql = 'UPDATE article_comments SET likes = likes + ? WHERE comment_id = ?';
    this.#database.run(sql, change, commentId);
  }

  #addSamples() {
    for (const { userName, avatar, message, likes, age, replies = [] } of sampleComments) {
      const id = randomUUID();
      const createTime = Date.now() - age * 3_600_000;
      this.#database.run(
        `INSERT INTO article_comments
        (comment_id, item_id, user_name, avatar, message, likes, create_time)
        VALUES (?, ?, ?, ?, ?, ?, ?)`,
        ...[id, commentedItemId, userName, avatar, message, likes, createTime],
      );
      // Samples list the newest answer first, so the last gets the earliest time: of five, the
      // last is dated 1 minute after the comment and the first 5 minutes. The copy is needed
      // because reverse works in place and would turn the shared list around.
      for (const [index, [userName, message]] of [...replies].reverse().entries()) {
        this.reply(id, userName, message, createTime + (index + 1) * 60_000);
      }
    }
  }
}
