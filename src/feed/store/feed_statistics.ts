/*
 * Turns the actions of a feed store into records of loads, exposures, clicks and reading times.
 * Each call of buildLogMiddleware keeps its own state, so two lists share neither exposures nor
 * the last click. An item that appears waits in Exposures until a timer finds it old enough, while
 * a click leaves an id that the next Reading carries, so the click has to come before the start of
 * the reading. All records end in commit, which adds the common fields and hands them to
 * ConfigManger.bizApi if there is one.
 */
import { DateUtil } from '../../shell/utils/date_util';
import { intercept, type Middleware } from '../../toolkit/store';
import type { BaseItem } from '../base_item';
import { ConfigManger, type StatRecord } from '../config_manger';
import { logFailure } from '../log_failure';
import {
  AppearAction,
  ClickAction,
  DisAppearAction,
  FinishReadTimeAction,
  LoadAction,
  PauseReadTimeAction,
  RestartReadTimeAction,
  StartReadTimeAction,
} from './feed_actions';
import type { FeedState } from './feed_state';

const origin = { spm: 'demo', page: 'demo' };

/** Records how one list is used: what it loads and shows, and what is clicked and read. */
export function buildLogMiddleware(): Middleware<FeedState>[] {
  const exposures = new Exposures();
  // Ends the click ids of this list, so that clicks in two lists at the same millisecond hardly
  // ever get the same id.
  const listNumber = Math.floor(Math.random() * 1e9);
  let clkId: string | null = null;
  let reading: Reading | undefined;

  return [
    intercept(AppearAction, ({ state }, { item }) => {
      // Built on appearing, so time and position are those of that moment and not of the later
      // report.
      const record = { ...describe(item, state), reco_tm: toText(item.recoTime) };
      exposures.add(item.id, { ...record, ...origin, spm_url: null });
    }),

    intercept(DisAppearAction, (_store, { itemId }) => exposures.remove(itemId)),

    intercept(ClickAction, ({ state }, { item }) => {
      // With recoId "r1", time 1700000000000 and list number 42 this gives "r1_1700000000000_42";
      // without a recoId it begins with "null".
      clkId = `${item.recoId ?? null}_${Date.now()}_${listNumber}`;
      const record = { ...describe(item, state), reco_tm: null };
      commit('click data = ', 'clk', { ...record, ...origin, clk_id: clkId, spm_url: null });
    }),

    intercept(LoadAction, (_store, { items, recoId = null }) => {
      const item_ids = JSON.stringify(items.map(({ id }) => id));
      const record = { tm: getTime(), reco_id: recoId, item_ids, ...origin, spm_url: null };
      commit('_load data = ', 'load', record);
    }),

    intercept(StartReadTimeAction, () => {
      // A reading that belongs to an earlier click is reported before the new one takes its place.
      if (reading?.clkId !== clkId) reading?.finish();
      reading = new Reading(clkId);
    }),

    intercept(RestartReadTimeAction, () => reading?.restart()),

    intercept(PauseReadTimeAction, () => reading?.pause()),

    intercept(FinishReadTimeAction, () => {
      reading?.finish();
      reading = undefined;
    }),
  ];
}

/** The cards that have been on the screen for a while. Each counts once. */
class Exposures {
  #waiting: { itemId?: string; since: number; record: StatRecord }[] = [];
  readonly #reported = new Set<string | undefined>();
  #timer: number | undefined;

  add(itemId: string | undefined, record: StatRecord) {
    if (this.#reported.has(itemId)) return;
    this.#waiting.push({ itemId, since: Date.now(), record });
    // One timer serves all waiting items; a later item doesn't push the check back.
    this.#timer ??= window.setTimeout(() => this.#check(), 1000);
  }

  remove(itemId: string) {
    const index = this.#waiting.findIndex((exposure) => exposure.itemId === itemId);
    if (index >= 0) this.#waiting.splice(index, 1);
    if (!this.#waiting.length) this.#stop();
  }

  /**
   * For items added at 0 and 700 ms, the check at 1000 ms has the limit 500: the first is
   * reported, the second waits for the check at 2000 ms.
   */
  #check() {
    this.#stop();
    const latest = Date.now() - 500;
    const seen = this.#waiting.filter(({ since }) => since <= latest);
    this.#waiting = this.#waiting.filter(({ since }) => since > latest);
    for (const { itemId, record } of seen) {
      this.#reported.add(itemId);
      commit('_checkExpo data = ', 'expo', record);
    }
    if (this.#waiting.length) this.#timer = window.setTimeout(() => this.#check(), 1000);
  }

  #stop() {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }
}

/** The time on a page above the list, without that in the background. */
class Reading {
  readonly #begun = getTime();
  #duration = 0;
  #since: number | undefined = Date.now();

  constructor(readonly clkId: string | null) {}

  pause() {
    // A second pause in a row adds nothing, because #since is already undefined.
    if (this.#since !== undefined) this.#duration += Date.now() - this.#since;
    this.#since = undefined;
  }

  restart() {
    this.#since ??= Date.now();
  }

  /**
   * Begun at 0 ms, paused at 3000, restarted at 10000 and finished at 12000, a reading reports
   * "5000".
   */
  finish() {
    this.pause();
    const item = { reco_id: null, item_id: null, item_type: null, clk_id: this.clkId };
    const record = { tm: this.#begun, ...item, ...origin, spm_url: 'demo' };
    commit('ReadTime data = ', 'rdtm', record, { duration: String(this.#duration) });
  }
}

function describe(item: BaseItem, { items }: FeedState) {
  // The index becomes pos: "2" for the third item, "5" for an item that a list of five doesn't
  // hold, "-1" if the list is empty.
  const index = items.findIndex(({ id }) => id === item.id);
  return {
    tm: getTime(),
    reco_id: item.recoId ?? null,
    item_id: item.id ?? null,
    item_type: toText(item.itemType),
    pos: String(index < 0 && items.length ? items.length : index),
  };
}

function commit(label: string, kind: string, record: StatRecord, end?: StatRecord) {
  const data = { ...record, lt: 'demo', ct: 'demo', ev_ct: 'demo', ev_ac: kind, ...end };
  console.debug(`${'+'.repeat(32)}${label}${JSON.stringify(data)}${'+'.repeat(67)}`);
  // A throw from commitStat is logged here, so it can't break the handling of the action.
  try {
    ConfigManger.bizApi?.commitStat(data);
  } catch (error) {
    logFailure(error);
  }
}

function toText(value: number | undefined) {
  return value === undefined ? null : String(value);
}

/** "2021-03-05 08:09:10.123" */
function getTime() {
  // Both parts come from one look at the clock; 7 ms are padded to "007".
  const now = Date.now();
  return `${DateUtil.getDateStrByMs(now)}.${String(now % 1000).padStart(3, '0')}`;
}
