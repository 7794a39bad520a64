import { type Comment, Interactive } from '../../feed/base_item';
import { followOwnChange } from '../../moments/cards/own_changes';
import type { MomentItem } from '../../moments/media/moment_item';
import type { ServerAnswer } from '../../shell/network/call_server';
import type { HxmMessage } from '../../shell/plugins/hxm_message';
import { juxHxmPlugin } from '../../shell/plugins/jux_hxm_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { item, record, text } from '../../toolkit/record';
import { CommentFetcher } from './comment_fetcher';
import {
  CommentNotifier,
  type Comments,
  type Interactives,
  type LikeType,
} from './comment_notifier';
import { InteractiveData } from './interactive_response';

const channelId = 'vog_im';
const logState = (state: number) => console.info(`vog_im hxm onNubixStateChange=${state}`);

class MessageData extends record({ msgs: text('msgs') }) {}
class Push extends record({ data: item('data', () => MessageData) }) {}

class Place extends record({ familyId: text('family_id'), momentId: text('moment_id') }) {}
class Extra extends record({ place: item('custom_extra', () => Place) }) {}
class Interaction extends record({
  sendUserId: text('send_user_id'),
  extra: item('extra', () => Extra),
}) {}

/** What a moment's cards show while the server has not told otherwise. */
interface Shown {
  readonly interactives?: Interactives;
  readonly comments?: Comments;
}

interface Change {
  readonly code: number;
  readonly shown: Shown;
}

/** Likes and comments of the family's moments: those of the user, and news of what others do. */
class FamilyComments {
  readonly commentNotifier = new CommentNotifier();
  #userId = '';
  /** The last change of each moment that has one under way. */
  readonly #changes = new Map<string, Promise<Change>>();
  /** What was shown at the last tap on each moment's like that has no answer yet. */
  readonly #likes = new Map<string, Shown>();
  /** Of each moment the last comment, until the server has taken it. */
  readonly #unsent = new Map<string, { draft: string; clientId: string }>();
  /** By families, the number of the last request for what is unread. */
  readonly #counts = new Map<string, number>();
  #lastCount = 0;

  constructor() {
    zqAccountPlugin.changes.subscribe(() => this.#counts.clear());
  }

  /** To be called whenever somebody has logged in. */
  async setConfig(userId: string) {
    this.#userId = userId;
    juxHxmPlugin.addNUbixStateListener(logState);
    const isOnline = await juxHxmPlugin.receive(channelId, userId, this.onReceiveHxmMessage);
    console.info(`vog_im hxm isOnline=${isOnline}`);
  }

  readonly onReceiveHxmMessage = ({ data = '{}' }: HxmMessage) => {
    console.info(`vog_im hxmreceive hxm${data}`);
    const { msgs } = Push.fromJson(JSON.parse(data)).data ?? {};
    if (!msgs) return;
    const { sendUserId, extra } = Interaction.fromJson(JSON.parse(msgs));
    const { familyId, momentId } = extra?.place ?? {};
    if (!familyId || !momentId || sendUserId === this.#userId) return;
    void this.getUnreadMsgCount(familyId);
  };

  /** Tells the listeners how many notices of the family the user has not read. */
  async getUnreadMsgCount(familyId: string) {
    const request = ++this.#lastCount;
    this.#counts.set(familyId, request);
    const count = await CommentFetcher.unreadMsgCount(familyId);
    // A later answer may have come first, or another user.
    if (count && this.#counts.get(familyId) === request) {
      this.commentNotifier.onUnreadStatusUpdate(familyId, count);
    }
  }

  // These four give the server's code: 0 for success, -1 without an answer, 51010 for a moment that is
  // deleted. They get what is shown of the moment now, and it is shown again after a failure.

  like(moment: MomentItem, interactives?: Interactives) {
    return this.#changeLike(moment, interactives, 'LIKE');
  }

  unlike(moment: MomentItem, interactives?: Interactives) {
    return this.#changeLike(moment, interactives, 'DISLIKE');
  }

  postComment(moment: MomentItem, message: string, answered?: Comment, comments: Comments = []) {
    const { momentId } = moment;
    const draft = JSON.stringify([message, answered?.commentId]);
    const send = async () => {
      const last = this.#unsent.get(momentId);
      // Sent again it is the same comment, as only the answer may have got lost.
      const clientId = last?.draft === draft ? last.clientId : crypto.randomUUID();
      this.#unsent.set(momentId, { draft, clientId });
      const answer = await CommentFetcher.comment(moment, message, clientId, answered);
      if (answer.code === 0) this.#unsent.delete(momentId);
      return answer;
    };
    return this.#change(moment, { comments }, send);
  }

  deleteComment(moment: MomentItem, comment: Comment, comments: Comments = []) {
    return this.#change(moment, { comments }, () => CommentFetcher.deleteComment(moment, comment));
  }

  #changeLike(moment: MomentItem, interactives: Interactives | undefined, type: LikeType) {
    const shown = { interactives: copyInteractiveList(interactives ?? []) };
    this.#likes.set(moment.momentId, shown);
    this.commentNotifier.onBeforeLikeStatusUpdate(moment, interactives, type);
    const { like, unLike } = CommentFetcher;
    return this.#change(moment, shown, () => (type === 'LIKE' ? like : unLike)(moment));
  }

  /** Changes of one moment go out one after the other, or a like would overtake its withdrawal. */
  async #change(moment: MomentItem, shown: Shown, send: () => Promise<ServerAnswer>) {
    const { familyId = '', momentId } = moment;
    const previous = this.#changes.get(momentId);
    const change = followOwnChange(familyId, () => this.#send(moment, shown, send, previous));
    this.#changes.set(momentId, change);
    const { code } = await change;
    if (this.#changes.get(momentId) === change) this.#changes.delete(momentId);
    return code;
  }

  async #send(
    moment: MomentItem,
    own: Shown,
    send: () => Promise<ServerAnswer>,
    previous?: Promise<Change>,
  ): Promise<Change> {
    // What the user has seen may be a change that has failed since.
    const before = (await previous)?.shown;
    const { code, data } = await send();
    const { interactives, comments, lastInteractionTime } = readAnswer(data);
    const notifier = this.commentNotifier;
    const known = {
      interactives: interactives ?? before?.interactives ?? own.interactives,
      comments: comments ?? before?.comments ?? own.comments,
    };
    // An answer that knows nothing of a later tap would undo it on the screen.
    const isLatest = (this.#likes.get(moment.momentId) ?? own) === own;
    if (isLatest) this.#likes.delete(moment.momentId);
    if (isLatest && known.interactives && (interactives || own.interactives)) {
      notifier.onLikeStatusUpdate(moment, known.interactives, lastInteractionTime);
    }
    if (known.comments && (comments || own.comments)) {
      notifier.onCommentStatusUpdate(moment, known.comments, lastInteractionTime);
    }
    return { code, shown: known };
  }
}

/** The server has done it, also when its answer can't be read. */
function readAnswer(data: unknown) {
  try {
    return InteractiveData.fromJson(data ?? {});
  } catch (error) {
    reportError(error);
    return new InteractiveData();
  }
}

/** A copy with lists of its own, with the same users. */
function copyInteractiveList(interactives: Interactives) {
  return interactives.map(
    (entry) => entry && Interactive.of({ ...entry, users: [...(entry.users ?? [])] }),
  );
}

export const CommentManager = new FamilyComments();
