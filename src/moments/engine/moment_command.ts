import { callServer } from '../../shell/network/call_server';
import { flag, items, record, text } from '../../toolkit/record';
import { FeedItem } from '../feed_item';
import { callAboutMoments } from './call_about_moments';

/** Says that a moment of a family has changed, but not what it is like now. */
export class VogMomentCmdMsg extends record({
  actionUid: text('action_uid'),
  familyId: text('family_id'),
  momentRank: text('moment_rank'),
  actionType: text('action_type'), // ADD, UPDATE or DELETE
  actionTime: text('action_time'), // grows with each change in the family
  momentId: text('moment_id'),
  phoneId: text('phone_id'), // that of the action's user, if it has told
}) {}

export class VogMomentCmdItem extends record(
  {
    pos: text('_pos'), // where it stands among the family's commands
    cleanCache: flag('clean_cache'), // more has changed than the server tells one by one
  },
  VogMomentCmdMsg,
) {}

class LoadMomentCommandResponse extends record({ data: items('data', () => VogMomentCmdItem) }) {}

class LoadMomentInfoResponse extends record({ data: items('data', () => FeedItem) }) {}

interface Cards {
  readonly familyId: string;
  /** The highest and the lowest rank of what the phone has. */
  readonly maxRank: string;
  readonly minRank: string;
}

/** What has changed since a position, the newest first. Nothing without an answer. */
export async function loadFamilyMomentCommand(
  { familyId, maxRank, minRank }: Cards,
  sincePos: string,
  signal: AbortSignal,
) {
  const query = {
    family_id: familyId,
    _since_pos: sincePos,
    _max_rank: maxRank,
    _min_rank: minRank,
  };
  const { data } = await callServer('get', '/1/vog/moment/command', { query, signal });
  return data && LoadMomentCommandResponse.fromJson({ data }).data?.flatMap((item) => item ?? []);
}

/** As many moments as the server shows at once. */
const pieceLength = 20;

/** A family's moments as they are now, in the same order. Without an answer the rest is missing. */
export async function multiLoadMomentInfo(
  familyId: string,
  moments: readonly { readonly momentId?: string }[],
  signal?: AbortSignal,
) {
  const cards: (FeedItem | null)[] = [];
  for (let start = 0; start < moments.length; start += pieceLength) {
    const piece = moments.slice(start, start + pieceLength);
    const body = piece.map(({ momentId }) => ({ family_id: familyId, moment_id: momentId }));
    const path = '/1/vog/moment/multi/get';
    const { data } = await callAboutMoments(familyId, 'post', path, { body, signal });
    const { data: answered = [] } = LoadMomentInfoResponse.fromJson({ data });
    cards.push(...answered);
    if (answered.length < piece.length) break;
  }
  return cards;
}
