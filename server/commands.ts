import type { Database } from './database';
import type { Family, Member } from './families';
import type { PhoneMessage } from './phone_api';
import { createMessage, type Phones } from './phones';

/** What the app gets to know of a change, in texts. */
interface Command {
  readonly family_id: string;
  readonly moment_id: string;
  readonly action_type: string;
  readonly action_uid: string;
  /** Grows within a family. */
  readonly action_time: string;
  readonly moment_rank: string;
  /** The phone that has done it. Older phones don't tell. */
  readonly phone_id: string | null;
}

/** Who changes a moment, and with which phone, if that tells. */
export interface Caller extends Member {
  readonly phoneId?: string;
}

/** With its place among those of all families. */
interface PlacedCommand extends Command {
  readonly pos: number;
}

const columns = `
  family_id, moment_id, action_type, action_uid, CAST(action_time AS TEXT) AS action_time,
  CAST(moment_rank AS TEXT) AS moment_rank, phone_id`;

/** More at once are no use to a phone: it loads the timeline anew. */
const maxCommands = 100;

const maxDeletions = 200;

/** What has happened to the families' moments. Phones hear of it at once, or ask later. */
export class Commands {
  readonly #database: Database;
  readonly #phones: Phones;

  constructor(database: Database, phones: Phones) {
    this.#database = database;
    this.#phones = phones;
  }

  /**
   * Tells all members, also the one who has done it. Phones that are connected to another server on
   * the same data hear of it only when they ask.
   */
  add(
    { familyId, members }: Family,
    { uid, phoneId }: Caller,
    actionType: 'ADD' | 'UPDATE' | 'DELETE',
    moment: { readonly momentId: string; readonly rank: string },
  ) {
    const command = this.#database.get<PlacedCommand>(
      `INSERT INTO commands
        (family_id, moment_id, action_type, action_uid, moment_rank, phone_id, action_time)
      VALUES (?1, ?2, ?3, ?4, ?5, ?6, max(?7, 1 + coalesce(
        (SELECT action_time FROM commands WHERE family_id = ?1 ORDER BY pos DESC LIMIT 1), 0
      )))
      RETURNING pos, ${columns}`,
      ...[familyId, moment.momentId, actionType, uid, moment.rank, phoneId, Date.now()],
    );
    if (!command) throw new Error('The command was not kept');
    const message = toMessage(command);
    this.#database.afterCommit(() => {
      for (const { uid } of members) this.#phones.push(uid, message);
    });
  }

  /**
   * What the phones of an account have missed since a place, oldest first: of each family the last. Or
   * the place of the last one of all, where a phone names none or is ahead: the server's data may have
   * been restored from an older copy.
   */
  listMissed(uid: string, pos: string) {
    const last = this.#database.get<{ pos: number | null }>('SELECT max(pos) AS pos FROM commands');
    const lastPos = last?.pos ?? 0;
    if (!pos || Number(pos) > lastPos) return lastPos;
    const missed = this.#database.all<PlacedCommand>(
      `SELECT pos, ${columns} FROM members CROSS JOIN commands USING (family_id)
      WHERE uid = ? AND action_time >= created_at AND pos IN (
        SELECT pos FROM commands WHERE family_id = members.family_id AND pos > ?
        ORDER BY pos DESC LIMIT ?
      )
      ORDER BY pos`,
      ...[uid, pos, maxCommands],
    );
    return missed.map(toMessage);
  }

  /** Newest first: those after a position, or without one the last. */
  list(familyId: string, sincePos: string) {
    const last = this.#find(familyId, '0', 1);
    // The server's data may have been restored from an older copy.
    const isAhead = last.some(({ _pos }) => Number(_pos) < Number(sincePos));
    const commands = this.#find(familyId, sincePos || '0', maxCommands + 1);
    const isTooMuch = Boolean(sincePos) && commands.length > maxCommands;
    if (isAhead || isTooMuch) return last.map((command) => ({ ...command, clean_cache: true }));
    return commands.slice(0, maxCommands).map((command) => ({ ...command, clean_cache: false }));
  }

  #find(familyId: string, sincePos: string, size: number) {
    return this.#database.all<Command & { readonly _pos: string }>(
      `SELECT ${columns}, CAST(pos AS TEXT) AS _pos FROM commands
      WHERE family_id = ? AND pos > ? ORDER BY pos DESC LIMIT ?`,
      ...[familyId, sincePos, size],
    );
  }

  /** The ids of the moments that were deleted last. */
  listDeleted(familyId: string) {
    const deletions = this.#database.all<Pick<Command, 'moment_id'>>(
      `SELECT moment_id FROM commands WHERE family_id = ? AND action_type = 'DELETE'
      ORDER BY pos DESC LIMIT ?`,
      ...[familyId, maxDeletions],
    );
    return deletions.map((deletion) => deletion.moment_id);
  }
}

function toMessage({ pos, ...command }: PlacedCommand): PhoneMessage {
  const seq = Number(command.action_time);
  return { ...createMessage('vog_moment_cmd', command), seq, pos };
}
