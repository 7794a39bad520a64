import { compareRanks } from '../../feed/compare_ranks';
import { ChangeNotifier } from '../../platform/change_notifier';
import { preferences } from '../../platform/preferences';
import type { HxmMessage } from '../../shell/plugins/hxm_message';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { juxHxmPlugin } from '../../shell/plugins/jux_hxm_plugin';
import { ULog } from '../../shell/plugins/ulog';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { LatestRun } from '../../toolkit/latest_run';
import { findPlace } from '../cards/find_place';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { type FeedItem, MomentStatus } from '../feed_item';
import {
  loadFamilyMomentCommand,
  multiLoadMomentInfo,
  type VogMomentCmdItem,
  VogMomentCmdMsg,
} from './moment_command';
import { followDeletion } from './moment_copies';
import { MomentNotice, newMomentNotice } from './moment_notice';
import { momentNotifier } from './moment_notifier';
import { followChanges } from './open_moments';

const channelId = 'vog_moment_cmd';

/** After a while away messages come in a rush. Those of so many milliseconds are handled together. */
const rushTime = 100;

interface AppliedCommand {
  readonly command: VogMomentCmdItem;
  readonly moment: FeedItem;
  readonly userId: string;
}

/**
 * Has the timelines follow what other phones change. The server pushes a message for each change; the
 * phone then asks for all commands that it doesn't know yet, and for the moments that they are about.
 */
class MomentCommands {
  /** Tells of each command with the moment that the server has given for it. */
  readonly applied = new ChangeNotifier<AppliedCommand>();

  readonly #login = new LatestRun();
  #userId = '';
  #phoneId: string | undefined;
  /** Messages by their families, which handle them one after the other. */
  #messages = new Map<string, VogMomentCmdMsg[]>();

  constructor() {
    zqAccountPlugin.changes.subscribe(() => this.#login.end());
  }

  /** To be called whenever somebody has logged in. */
  async setConfig(userId: string) {
    this.#userId = userId;
    this.#login.start();
    this.#messages = new Map();
    juxHxmPlugin.addNUbixStateListener(logState);
    this.#phoneId = await JuxBaseframeworkPlugin.getXdvid();
    const isOnline = await juxHxmPlugin.receive(channelId, userId, this.onReceiveHxmMessage);
    log(` hxm isOnline=${isOnline}`);
  }

  readonly onReceiveHxmMessage = ({ data = '{}' }: HxmMessage) => {
    const { signal } = this.#login;
    if (signal.aborted) return;
    const message = VogMomentCmdMsg.fromJson(JSON.parse(data));
    const { familyId = '', actionType, actionUid } = message;
    if (actionType === 'ADD' && actionUid !== this.#userId) {
      const notice = MomentNotice.of({ ...newMomentNotice, posId: familyId });
      momentNotifier.onNewMomentReceive([notice]);
    }
    MomentControllerManager.catchUp(familyId);
    const waiting = this.#messages.get(familyId);
    if (waiting) waiting.push(message);
    else void this.#handleAll(familyId, [message], signal);
  };

  async #handleAll(familyId: string, messages: VogMomentCmdMsg[], signal: AbortSignal) {
    const all = this.#messages.set(familyId, messages);
    await new Promise((resolve) => setTimeout(resolve, rushTime));
    if (signal.aborted) return;
    // First, since the host brings each message once, and the app may end before the server answers.
    const { length } = messages;
    await this.#followNews(familyId, messages);
    // Those that come meanwhile are in the list, too.
    for (const message of messages) {
      const lastTime = preferences.getString(getTimeKey(familyId));
      if (lastTime && compareRanks(lastTime, message.actionTime) <= 0) continue;
      try {
        await this.#handle(familyId, message, signal);
      } catch (error) {
        // The next message asks for the same commands again.
        reportError(error);
      }
      if (signal.aborted) return;
    }
    all.delete(familyId);
    await this.#followNews(familyId, messages.slice(length));
  }

  /**
   * Whether this phone has made the change, and has it already. The account may have other phones; of
   * a change without a phone nobody knows.
   */
  #isOwn({ actionUid, phoneId }: VogMomentCmdMsg) {
    return actionUid === this.#userId && (!phoneId || phoneId === this.#phoneId);
  }

  /** Others have added moments above the cards, or moved some there. */
  async #followNews(familyId: string, messages: readonly VogMomentCmdMsg[]) {
    const cards = await MomentControllerManager.getCacheItems(familyId);
    const isNews = (message: VogMomentCmdMsg) =>
      message.actionType !== 'DELETE' &&
      !this.#isOwn(message) &&
      findPlace(cards, message.momentRank) === 'above';
    if (messages.some(isNews)) await MomentControllerManager.outdate(familyId);
  }

  async #handle(familyId: string, message: VogMomentCmdMsg, signal: AbortSignal) {
    const { momentRank: rank = '', actionTime = '' } = message;
    let cards = await MomentControllerManager.getCacheItems(familyId);
    // Whatever else has changed comes with the pages that the timeline loads.
    const isNear = ({ actionType, momentRank }: VogMomentCmdMsg) =>
      actionType === 'UPDATE' ||
      (cards.length ? findPlace(cards, momentRank) === 'within' : momentRank === rank);
    if (!isNear(message)) {
      this.#followChanges(familyId, [message]);
      preferences.set(getTimeKey(familyId), actionTime);
      return;
    }

    const posKey = `familySincePos_${familyId}`;
    const { rank: maxRank = '' } = cards[0] ?? { rank };
    const { rank: minRank = '' } = cards.at(-1) ?? { rank };
    const commands = await loadFamilyMomentCommand(
      { familyId, maxRank, minRank },
      preferences.getString(posKey) ?? '',
      signal,
    );
    if (!commands) return;
    const [newest] = commands;
    if (newest?.cleanCache) await MomentControllerManager.requestCleanData(familyId);
    else {
      cards = await MomentControllerManager.getCacheItems(familyId);
      const wanted = commands.filter((command) => !this.#isOwn(command) && isNear(command));
      if (!(await this.#applyAll(familyId, wanted.toReversed(), signal))) return;
    }
    this.#followChanges(familyId, commands);
    if (newest?.pos) preferences.set(posKey, newest.pos);
    preferences.set(getTimeKey(familyId), newest?.actionTime ?? actionTime);
  }

  /** What this phone still backs up follows the others, wherever its card lies. */
  #followChanges(familyId: string, changes: readonly VogMomentCmdMsg[]) {
    const others = changes.filter((change) => !this.#isOwn(change));
    const ids = others.map(({ momentId }) => momentId);
    void followChanges(familyId, ids);
  }

  /** Whether all commands have reached the cards. */
  async #applyAll(familyId: string, commands: readonly VogMomentCmdItem[], signal: AbortSignal) {
    if (commands.length === 0) return true;
    const moments = await multiLoadMomentInfo(familyId, commands, signal);
    for (const [place, command] of commands.entries()) {
      const moment = moments[place];
      if (!moment || signal.aborted) return false;
      this.applied.notify({ command, moment, userId: this.#userId });
      moment.rank ??= command.momentRank;
      const { actionType, momentId = '' } = command;
      log(`.updateMomentData() Action:${actionType} Moment:[${momentId}] [${moment.rank}]`);
      await apply(familyId, command, moment);
    }
    return true;
  }
}

/** Brings one card into line with its moment. */
async function apply(familyId: string, command: VogMomentCmdItem, moment: FeedItem) {
  const { actionType, momentId = '' } = command;
  if (actionType === 'DELETE' || moment.status === MomentStatus.deleted) {
    await followDeletion(familyId, [momentId], 'HXM_DELETE');
    return;
  }
  const cards = await MomentControllerManager.getCacheItems(familyId);
  const place = findPlace(cards, moment.rank);
  if (actionType === 'ADD') {
    if (place && place !== 'within') return;
    moment.dataSource = 'hxm_add';
    await MomentControllerManager.insertCard(familyId, [moment]);
  } else if (actionType === 'UPDATE' && place === 'within') {
    // Whoever still uploads its files tells once they are all there.
    if (moment.status === MomentStatus.preCreated) return;
    moment.dataSource = 'hxm_update';
    await MomentControllerManager.updateCard(familyId, moment, { needInsert: true });
  } else if (actionType === 'UPDATE' && cards.some(({ id }) => id === momentId)) {
    const source = 'HXM_UPDATE_RANK_NOT_IN_CACHE';
    await MomentControllerManager.removeCard(familyId, [momentId], source);
    await MomentControllerManager.outdate(familyId);
  }
}

const getTimeKey = (familyId: string) => `familyLastActionTime_${familyId}`;

function log(text: string) {
  ULog.i('MomentCmdManager', channelId + text);
}

const logState = (state: number) => log(` hxm onNubixStateChange=${state}`);

export const MomentCmdManager = new MomentCommands();
