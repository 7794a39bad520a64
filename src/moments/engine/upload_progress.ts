import { type MomentUploadNotifyInfo, momentNotifier } from './moment_notifier';
import { momentQueue } from './moment_stores';
import { statRun } from './stat_run';

/** How often the statistics hear of a backup that goes on, in seconds. */
const statPeriod = 30;

class Entry implements MomentUploadNotifyInfo {
  progress = 0;
  /** Whether the pages still have to hear of it. */
  needNotify = true;
  /** Seconds since the statistics have heard. */
  tickCount = 0;

  constructor(readonly familyId: string) {}
}

/** Tells each second how far the families' backups are, once more at their end, and then no longer. */
class UploadProgress {
  readonly #entries = new Map<string, Entry>();
  #timer: number | undefined;

  /** Forgets the families of an account that is logged out. */
  clear() {
    this.#entries.clear();
  }

  /** To be called whenever a family's backup may have come further, or has ended. */
  update(familyId: string) {
    const progress = momentQueue.currentProgress(familyId);
    if (progress < 0) return;
    this.#timer ??= window.setInterval(() => this.#tick(), 1000);
    const entry = this.#entries.get(familyId) ?? new Entry(familyId);
    this.#entries.set(familyId, entry);
    entry.progress = progress;
    if (progress < 100) entry.needNotify = true;
  }

  #tick() {
    const told = [...this.#entries.values()].filter(({ needNotify }) => needNotify);
    if (told.length === 0) {
      clearInterval(this.#timer);
      this.#timer = undefined;
      return;
    }
    for (const entry of told) {
      entry.needNotify = entry.progress < 100;
      entry.tickCount = entry.needNotify ? entry.tickCount + 1 : 0;
      if (entry.tickCount < statPeriod) continue;
      entry.tickCount = 0;
      statRun('upload30s', entry.familyId);
    }
    momentNotifier.onUploadState(told);
  }
}

export const uploadProgress = new UploadProgress();
