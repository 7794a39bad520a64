import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyData, FamilyItem, KidItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { MomentManager } from '../../moments/engine/moment_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MomentItem } from '../../moments/media/moment_item';
import { getMediaKey } from '../../moments/stores/moment_model';
import { ScanFlowModel } from '../../moments/stores/scan_flow_model';
import { device } from '../../platform/device';
import { takeErrors } from '../../platform/test_errors';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { DetectConfig } from '../detect_config';
import { ScanDetectStats } from '../stats/scan_detect_stats';
import { ScanDetectManager } from './scan_detect_manager';
import { scanState } from './scan_state';
import { scanTimes } from './scan_times';
import { TestGallery, type TestMedia } from './test_gallery';

const day = 86_400_000;

function createRandom(seed: number) {
  let state = seed;
  const next = () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
  for (let warmUp = 0; warmUp < 5; warmUp++) next();
  return {
    below: (end: number) => Math.floor(next() * end),
    /** Once in so many times. */
    once: (times: number) => next() < 1 / times,
  };
}

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(MomentManager, 'statStartUpload').mockImplementation(() => {});
  for (const name of ['scanStart', 'scan1Mo', 'scanDone'] as const) {
    vi.spyOn(ScanDetectStats, name).mockResolvedValue();
  }
  vi.spyOn(ScanDetectStats, 'trySaveScanDoneInfo').mockImplementation(() => {});
  return () => {
    device.change({ os: 'android' });
    DetectConfig.maxLoadCount = 9999;
  };
});

/** Scans one family again and again, while everything goes wrong, and then until nothing is left. */
class History {
  readonly #random;
  readonly #gallery = new TestGallery();
  readonly #birth = Date.now() - 200 * day;
  readonly #family = FamilyItem.of({
    familyId: crypto.randomUUID(),
    groupType: 'parent',
    kids: [KidItem.of({ bornedDate: this.#birth })],
  });
  readonly #familyId = this.#family.familyId ?? '';
  readonly #dropped = new Set<string>();
  readonly #published: string[] = [];
  /** How often nothing was said of a photo. After the second time it may stay unseen. */
  readonly #failures = new Map<string, number>();
  #isSick = false;
  #isCalm = true;
  #handOverCount = 0;
  #lastId = 0;
  readonly #isOwn: boolean;

  constructor(seed: number) {
    this.#random = createRandom(seed);
    const { below, once } = this.#random;
    device.change({ os: once(2) ? 'ios' : 'android' });
    DetectConfig.maxLoadCount = once(2) ? 9999 : 7;
    this.#isOwn = once(2);
    vi.spyOn(FamilyModel, 'isMyCreatedFamily').mockResolvedValue(this.#isOwn);
    vi.spyOn(FamilyModel, 'getFamilies').mockResolvedValue(FamilyData.of({ data: [this.#family] }));
    vi.spyOn(PermissionHelper, 'hasImagePermission').mockResolvedValue(true);
    vi.spyOn(MomentManager, 'addMomentList').mockImplementation((_, moments) =>
      this.#publish(moments),
    );
    const step = once(2) ? day : 2000;
    let time = Date.now();
    for (let count = 1 + below(45); count > 0; count--) {
      time -= once(3) ? 0 : once(3) ? step : 1500;
      this.#gallery.medias = [...this.#gallery.medias, this.#takePhoto(time)];
    }
    this.#gallery.onAsk = (method, path) => this.#disturb(method, path);
  }

  #takePhoto(dateAdded: number): TestMedia {
    return { path: `p${++this.#lastId}`, dateAdded, isChild: !this.#random.once(4) };
  }

  /** The phone has its own life while it is asked. */
  #disturb(method: string, path = '') {
    if (this.#isCalm) return;
    const { below, once } = this.#random;
    const gallery = this.#gallery;
    if (once(15)) gallery.medias = [this.#takePhoto(Date.now()), ...gallery.medias];
    if (once(25)) gallery.medias = gallery.medias.toSpliced(below(gallery.medias.length), 1);
    if (once(80)) zqAccountPlugin.changes.notify();
    if (once(150)) this.#isSick = true;
    if (!once(method === 'detect' ? 20 : 5) && !(this.#isSick && path)) return;
    if (method === 'detect') this.#failures.set(path, (this.#failures.get(path) ?? 0) + 1);
    throw new Error(`No ${method}`);
  }

  /** The backup's store has what is on its way, also if the app is closed before the answer. */
  async #publish(moments: readonly MomentItem[]) {
    this.#handOverCount++;
    try {
      for (let turns = this.#random.below(8); turns > 0; turns--) await nextTurn();
      if (!this.#isCalm && this.#random.once(4)) return false;
      const copies = moments.map((moment) => moment.clone());
      const model = await openMomentModel(this.#familyId);
      await model.addMomentList(copies);
      this.#published.push(...copies.flatMap(({ medias }) => medias.map(getMediaKey)));
      return true;
    } finally {
      this.#handOverCount--;
    }
  }

  async #scan() {
    this.#isSick = false;
    // Who hasn't made the family can only start the first scan.
    if (this.#isOwn || scanTimes.getLastScanStartTime(this.#familyId) === 0) {
      await ScanDetectManager.startScanDetect(this.#family);
    } else await ScanDetectManager.finishScans();
    while (scanState.isScanRunning || this.#handOverCount > 0) await nextTurn();
    await nextTurn();
  }

  /** The user looks at what waits, and takes it or drops it. */
  async #confirm() {
    if (!(await ScanFlowModel.hasPersistMomentItems(this.#familyId))) return;
    if (this.#isCalm || !this.#random.once(3)) {
      await ScanFlowModel.startUpload(this.#familyId, MomentManager.addMomentList);
      return;
    }
    const moments = await ScanFlowModel.getMomentItems(this.#familyId);
    for (const { medias } of moments) for (const media of medias) this.#drop(getMediaKey(media));
    await ScanFlowModel.clearUpload(this.#familyId);
  }

  #drop(key: string) {
    expect(this.#dropped.has(key), `${key} is offered again`).toBe(false);
    this.#dropped.add(key);
  }

  /** Gives the child's photos that no scan has found, and those that were published twice. */
  async play() {
    // The app may be on a new phone before the photos are.
    const { medias } = this.#gallery;
    this.#gallery.medias = [];
    await this.#scan();
    this.#gallery.medias = medias;
    this.#isCalm = false;
    for (let count = this.#random.below(6); count > 0; count--) {
      await this.#scan();
      if (this.#random.once(2)) await this.#confirm();
    }
    this.#isCalm = true;
    const isLeft = () => {
      const time = scanTimes.getLastScanStartTime(this.#familyId);
      return time === 0 || time > this.#birth / 1000;
    };
    for (let count = 0; count < 40 && (isLeft() || count === 0); count++) {
      await this.#confirm();
      await this.#scan();
    }
    await this.#confirm();
    const firstScan = scanTimes.getFirstScanStartTime(this.#familyId) * 1000;
    const known = new Set([...this.#published, ...this.#dropped]);
    for (const [path, count] of this.#failures) if (count > 1) known.add(path);
    const lost = this.#gallery.medias.filter(
      ({ path, dateAdded, isChild }) => isChild && dateAdded <= firstScan && !known.has(path),
    );
    const twice = this.#published.filter(
      (key, index) => this.#published.indexOf(key) < index || this.#dropped.has(key),
    );
    return { isLeft: isLeft(), lost, twice };
  }
}

const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

test('whatever happens during scans, each photo of the child is published once', async () => {
  for (let seed = 1; seed <= 8; seed++) {
    const result = await new History(seed).play();
    expect(result, `history ${seed}`).toEqual({ isLeft: false, lost: [], twice: [] });
    // Each fault has been reported.
    takeErrors();
  }
});
