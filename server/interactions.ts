import { randomUUID } from 'node:crypto';
import type { Database } from './database';
import type { Family, Member } from './families';
import type { Notices } from './notices';

export interface Comment {
  readonly commentId: string;
  /** The phone's own id for it, unless an older app has sent it. */
  readonly clientId?: string;
  readonly uid: string;
  readonly text: string;
  readonly createdAt: number;
  /** The comment that it answers, which may be deleted by now. */
  readonly answered?: Pick<Comment, 'commentId' | 'uid'>;
}

/** What a family says of a moment. */
export interface Talk {
  readonly momentId: string;
  readonly familyId: string;
  /** The moment's author. */
  readonly uid: string;
  /** Who likes it. */
  readonly likes: readonly string[];
  readonly comments: readonly Comment[];
  /** Grows with each change. 0 before the first. */
  readonly lastInteractionTime: number;
}

/** Changes likes and comments, each in the transaction that has also read the moment. */
export class Interactions {
  readonly #database: Database;
  readonly #notices: Notices;

  constructor(database: Database, notices: Notices) {
    this.#database = database;
    this.#notices = notices;
  }

  like(family: Family, me: Member, talk: Talk) {
    if (talk.likes.includes(me.uid)) return talk;
    this.#notices.add(family, me, talk);
    return this.#save({ ...talk, likes: [...talk.likes, me.uid] });
  }

  unlike(me: Member, talk: Talk) {
    if (!talk.likes.includes(me.uid)) return talk;
    this.#notices.withdrawLike(me, talk);
    return this.#save({ ...talk, likes: talk.likes.filter((uid) => uid !== me.uid) });
  }

  /** An answer to a comment that somebody has just deleted stays, as a comment on the moment. */
  comment(
    family: Family,
    me: Member,
    talk: Talk,
    sent: Pick<Comment, 'clientId' | 'text'>,
    answeredId?: string,
  ) {
    const answered = talk.comments.find(({ commentId }) => commentId === answeredId);
    const comment: Comment = {
      ...sent,
      commentId: randomUUID(),
      uid: me.uid,
      createdAt: Date.now(),
      answered: answered && { commentId: answered.commentId, uid: answered.uid },
    };
    this.#notices.add(family, me, talk, comment);
    return this.#save({ ...talk, comments: [...talk.comments, comment] });
  }

  deleteComment(talk: Talk, comment: Comment) {
    this.#notices.clearComment(talk, comment);
    return this.#save({ ...talk, comments: talk.comments.filter((each) => each !== comment) });
  }

  #save(talk: Talk): Talk {
    const lastInteractionTime = Math.max(Date.now(), talk.lastInteractionTime + 1);
    this.#database.run(
      'INSERT OR REPLACE INTO interactions (moment_id, likes, comments, last_time) VALUES (?, ?, ?, ?)',
      ...[talk.momentId, JSON.stringify(talk.likes), JSON.stringify(talk.comments)],
      lastInteractionTime,
    );
    return { ...talk, lastInteractionTime };
  }
}
