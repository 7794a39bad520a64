/*
 * Sends events straight into a store whose only interceptor is `videoStatistics`, and compares the
 * reports that come out. The clock stands still except where `tell` moves it, so times can be
 * checked to the millisecond. The observer is global and is taken away after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Store } from '../../toolkit/store';
import { initialValue } from '../video_player_value';
import type { VideoStateEvent } from '../video_state_event';
import { StatInfo } from './stat_info';
import type { VideoState } from './video_state';
import { StatAction, videoStatistics, videoStatManager } from './video_statistics';

let records: unknown[];
let store: Store<VideoState>;

/** Tells an event, so many milliseconds after the one before. */
function tell(wait: number, event: VideoStateEvent, duration?: number) {
  vi.advanceTimersByTime(wait);
  // Without a duration this is the value of a player that has not loaded.
  store.dispatch(new StatAction(event, { ...initialValue, duration }));
}

beforeEach(() => {
  // Only the date is faked, as the statistics read nothing but `Date.now()`.
  vi.useFakeTimers({ toFake: ['Date'] });
  records = [];
  const extra = { moment_id: 'm1' };
  const observe = (name: string) => (record: object, added: unknown) => {
    // Compares by identity: the observer gets the very object of the source, not a copy.
    expect(added).toBe(extra);
    records.push([name, record]);
  };
  videoStatManager.statObserver = {
    onVideoPlay: observe('play'),
    onVideoStop: observe('stop'),
    onVideoClick: observe('click'),
    onVideoPerformance: observe('performance'),
  };
  const videoSource = { url: '', dataSourceType: 'file', extra } as const;
  store = new Store<VideoState>({ videoSource, statInfo: new StatInfo() }, [], [videoStatistics]);
});

afterEach(() => {
  vi.useRealTimers();
  videoStatManager.statObserver = undefined;
});

const progress = (position: number) =>
  ({ eventId: 'onProgressUpdate', position, duration: 9000 }) as const;

// The play time is 400 up to the pause, 400 from the next progress to the end, and 200 before the
// error, so 1000. The minutes between don't count, since the first progress after a stop only sets
// the starting point. The second load time runs from the first start, and so includes them:
// 121250.
test('only the time in which a video plays is counted', () => {
  tell(0, { eventId: 'onStartLoading' });
  tell(250, { eventId: 'onInit' }, 9000);
  tell(0, progress(0), 9000);
  tell(300, progress(300), 9000);
  tell(100, { eventId: 'onPause' }, 9000);
  tell(60_000, progress(400), 9000);
  tell(300, { eventId: 'onLoop' }, 9000);
  tell(100, { eventId: 'onComplete' }, 9000);
  // The end view is there.
  tell(60_000, progress(0), 9000);
  // An error without details leaves the result at 0 and the code at -1. Its report also sets the
  // position to 0, which the click then shows.
  tell(200, { eventId: 'onError' }, 9000);
  tell(60_000, { eventId: 'onPanelClick', result: 'play' }, 9000);
  // A retry has not loaded yet.
  tell(0, { eventId: 'onDestroy' });
  tell(0, { eventId: 'onStat', values: { dropped_frames: '2' } }, 9000);

  const start = { auto: '0', play_pos: '0', code: '-1', video_dur: '9000', moment_id: 'm1' };
  const stop = { auto: '0', play_pos: '0', video_dur: '9000', loop: '2', list_play_tm: '0' };
  expect(records).toEqual([
    ['play', { ...start, result: '0', load_time: '250' }],
    ['play', { ...start, result: '0', load_time: '121250' }],
    ['click', { play_pos: '0', result: 'play' }],
    ['stop', { ...stop, play_tm: '1000' }],
    ['performance', { dropped_frames: '2' }],
  ]);
});

test('a video that has never loaded has no end, and its error a kind', () => {
  // Any type but "net" gives the result 101.
  tell(0, { eventId: 'onError', error: { type: 'vps', code: -2 } });
  tell(0, { eventId: 'onDestroy' });
  expect(records).toEqual([['play', expect.objectContaining({ result: '101', code: '-2' })]]);
});
