import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { VogUploadStat } from '../upload/vog_upload_stat';
import { MomentEvent, momentNotifier } from './moment_notifier';
import { momentQueue } from './moment_stores';
import { uploadProgress } from './upload_progress';

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

test('a run is told of each second, once more at its end, and now and then to the statistics', () => {
  const stat = vi.spyOn(VogUploadStat, 'statRun').mockResolvedValue();
  const getProgress = vi.spyOn(momentQueue, 'currentProgress');
  const heard: number[][] = [];
  const unsubscribe = momentNotifier.subscribe((event) => {
    if (event.code === MomentEvent.ON_UPLOAD_STATE)
      heard.push(event.data.notifyInfo.map(({ progress }) => progress));
  });
  onTestFinished(unsubscribe);
  const update = (progress: number) => {
    getProgress.mockReturnValue(progress);
    uploadProgress.update('1');
  };

  update(-1);
  vi.advanceTimersByTime(1000);
  expect(heard).toEqual([]);
  update(40);
  vi.advanceTimersByTime(95_000);
  expect(heard.splice(0)).toHaveLength(95);
  expect(stat).toHaveBeenCalledTimes(3);
  for (const progress of [100, 50]) {
    update(progress);
    vi.advanceTimersByTime(1000);
  }
  update(100);
  vi.advanceTimersByTime(5000);
  expect(heard).toEqual([[100], [50], [100]]);
  // The next run, long after that.
  update(10);
  vi.advanceTimersByTime(1000);
  expect(heard.at(-1)).toEqual([10]);
});
