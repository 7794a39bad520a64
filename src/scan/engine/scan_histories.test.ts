/*
 * Plays seeded random histories of one family and checks that each photo of the child ends up
 * published once, unless it was dropped or its detection has failed at least twice. A History
 * draws its setup from the seed; play() then leads from an empty phone through wild rounds of
 * scans, decisions and backups into a calm phase that has to settle the rest. The gallery's onAsk
 * leads to #disturb, which may change the photos, log out or throw. #publish plays the backup and
 * fills #waiting, which #backUp later empties, mostly into #published. Photos are compared by
 * name, since their paths change.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyData, FamilyItem, KidItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { followDeletion } from '../../moments/engine/moment_copies';
import { MomentManager } from '../../moments/engine/moment_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import type { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { device } from '../../platform/device';
import { takeErrors } from '../../platform/test_errors';
import { juxCmsPlugin } from '../../shell/plugins/jux_cms_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { DetectConfig } from '../detect_config';
import { increaseLog } from '../increase/increase_log';
import { ScanIncreaseManager } from '../increase/scan_increase_manager';
import { ScanDetectStats } from '../stats/scan_detect_stats';
import { findKnownMedias } from './find_known_medias';
import { ScanDetectManager } from './scan_detect_manager';
import { ScanFlowModel } from './scan_flow_model';
import { scanState } from './scan_state';
import { scanTimes } from './scan_times';
import { TestGallery, type TestMedia } from './test_gallery';

// The mock is hoisted above the imports, so modules that import waitForRest get one that is over
// at once.
vi.mock('../increase/wait_for_rest', () => ({ waitForRest: async () => {} }));

const day = 86_400_000;

/** A photo keeps its name wherever it lies. */
function getName({ localIdentifier, path }: { localIdentifier?: string; path?: string }) {
  // Both 'camera/p3' and 'folder5/p3' give 'p3', so a photo is recognised after #changeFolders has
  // moved it. Without an identifier the path counts, and without either the name is empty.
  return (localIdentifier || path)?.split('/').at(-1) ?? '';
}

/**
 * Gives the same draws for the same seed. All events of a history share one sequence, so one draw
 * more or fewer shifts everything after it. The seed must not be 0, or the state stays 0 for good.
 */
function createRandom(seed: number) {
  let state = seed;
  const next = () => {
    // The product is at most about 1.04e14, below 2^53, so it is exact. The state stays between 1
    // and 2,147,483,646, hence next() is never 0 or 1, and below(3) gives 0, 1 or 2.
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
  // Seed 1 would begin with 48,271 / 2,147,483,647, about 0.00002, and the other small seeds near
  // it, so the first once(2) would be true for all of them. The skipped draws spread them apart.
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
  vi.spyOn(juxCmsPlugin, 'getParamConfig').mockResolvedValue('');
  // With only Date faked, the clock can jump a day while the setTimeout of nextTurn still fires.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Vitest runs the returned function after each test. Device and load limit are global and would
  // otherwise reach into the next test.
  return () => {
    vi.useRealTimers();
    device.change({ os: 'android' });
    DetectConfig.maxLoadCount = 9999;
  };
});

/**
 * Plays one family's scans and backup, while photos come and go and everything goes wrong, and then
 * until nothing is left.
 */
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
  /** What the server has. */
  readonly #published: string[] = [];
  /** Those that wait for Wi-Fi. */
  readonly #waiting: MomentItem[] = [];
  /** In the trash, or on the card while that is out. */
  readonly #away: TestMedia[] = [];
  /** How often nothing was said of a photo. After the second time it may stay unseen. */
  readonly #failures = new Map<string, number>();
  /**
   * Set by #refuse and kept until the next scan begins, so one bad draw spoils all later questions
   * about single photos in that scan.
   */
  #isSick = false;
  #hasLoggedOut = false;
  #isCalm = true;
  /**
   * Calls of #publish without an answer yet. They can outlast the scan, so #scan waits for both.
   */
  #handOverCount = 0;
  #lastId = 0;
  readonly #isOwn: boolean;

  constructor(seed: number) {
    this.#random = createRandom(seed);
    const { below, once } = this.#random;
    device.change({ os: once(2) ? 'ios' : 'android' });
    // Has to follow device.change, so that the gallery fits the platform just drawn.
    this.#gallery.hasIdentifiers = device.isIos;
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
      // A photo whose count divides by three keeps the time of the one before it; the others lie
      // 1.5 s, 2 s or a day further back. Even 45 photos take only 30 such steps, so none is older
      // than the child, who was born 200 days ago.
      time -= count % 3 === 0 ? 0 : once(3) ? step : 1500;
      this.#add([this.#takePhoto(time)]);
    }
    this.#gallery.onAsk = (method, path) => this.#disturb(method, path);
  }

  #takePhoto(dateAdded: number): TestMedia {
    return { path: `camera/p${++this.#lastId}`, dateAdded, isChild: !this.#random.once(4) };
  }

  #add(medias: readonly TestMedia[]) {
    const all = [...this.#gallery.medias, ...medias];
    // Newest first. A new array replaces the old one, so a list that somebody still holds does not
    // change under them.
    this.#gallery.medias = all.sort((a, b) => b.dateAdded - a.dateAdded);
  }

  /** The phone has its own life while it is asked. */
  #disturb(method: string, path = '') {
    // Looked up before #refuse, which may itself take this photo away.
    const isMissing = !this.#gallery.medias.some((media) => media.path === path);
    // In calm times #refuse isn't called, so nothing changes and nothing is refused. A detection
    // of a photo that is gone still counts below, and one that is both missing and refused counts
    // once.
    const isRefused = !this.#isCalm && this.#refuse(method);
    if (method === 'detect' && (isMissing || isRefused)) {
      const name = getName({ path });
      this.#failures.set(name, (this.#failures.get(name) ?? 0) + 1);
    }
    if (isRefused) throw new Error(`No ${method}`);
  }

  #refuse(method: string) {
    const { once } = this.#random;
    this.#changeGallery();
    if (once(80)) {
      zqAccountPlugin.changes.notify();
      this.#hasLoggedOut = true;
    }
    if (once(150)) this.#isSick = true;
    const isAboutOne = method === 'detect' || method === 'file';
    // A detection is refused once in 20 times, another question once in 5. In a sick scan each
    // question about a single photo fails, while the others keep their chance.
    return once(method === 'detect' ? 20 : 5) || (this.#isSick && isAboutOne);
  }

  #changeGallery() {
    const { below, once } = this.#random;
    const gallery = this.#gallery;
    if (once(15)) this.#add([this.#takePhoto(Date.now())]);
    // As from an older phone.
    if (once(40)) this.#add([this.#takePhoto(Date.now() - below(200) * day)]);
    // In an empty gallery below(0) gives 0 and media is undefined, so nothing is taken away.
    const place = below(gallery.medias.length);
    const media = gallery.medias[place];
    if (media && once(25)) {
      gallery.medias = gallery.medias.toSpliced(place, 1);
      this.#away.push(media);
    }
    if (once(60)) this.#add(this.#away.splice(0));
  }

  /** The user has taken photos, and may have put all of them into another folder. */
  #changeFolders() {
    const { below, once } = this.#random;
    const now = Date.now();
    this.#add(Array.from({ length: below(8) }, (_, index) => this.#takePhoto(now - index * 4000)));
    if (device.isIos || !once(2)) return;
    const folder = `folder${now}`;
    // Photos in #away keep their old folder. The last part of each path has to survive the move,
    // as getName relies on it.
    this.#gallery.medias = this.#gallery.medias.map((media) => ({
      ...media,
      path: `${folder}/${getName(media)}`,
    }));
  }

  /** The backup's store has what is on its way, also if the app is closed before the answer. */
  async #publish(moments: readonly MomentItem[]) {
    this.#handOverCount++;
    try {
      for (let turns = this.#random.below(8); turns > 0; turns--) await nextTurn();
      // Refused before anything is stored, so these photos still have to be handed over later.
      if (!this.#isCalm && this.#random.once(4)) return false;
      // #backUp replaces the medias of these moments, which must not reach the moments of the
      // caller.
      const copies = moments.map((moment) => moment.clone());
      const model = await openMomentModel(this.#familyId);
      await model.addMomentList(copies);
      this.#waiting.push(...copies);
      return true;
    } finally {
      this.#handOverCount--;
    }
  }

  /** With Wi-Fi the backup goes on. Without, somebody may stop it, or delete what waits. */
  async #backUp() {
    const model = await openMomentModel(this.#familyId);
    const moments = this.#waiting.splice(0);
    const { once } = this.#random;
    // Somebody stops the backup. The photos go into neither #published nor #dropped, so a later
    // scan has to bring them again, or play() counts them as lost.
    if (!this.#isCalm && once(4)) {
      await model.deleteMomentList(moments);
      return;
    }
    for (const moment of moments) {
      if (!this.#isCalm && once(6)) {
        for (const media of moment.medias) this.#drop(media);
        await followDeletion(this.#familyId, [moment.momentId], 'DELETE_FEED');
        continue;
      }
      // Photos that have left the gallery are not published. They aren't noted as dropped either,
      // so once they are back they have to be found anew.
      const names = new Set(this.#gallery.medias.map(getName));
      moment.medias = moment.medias.filter((media) => names.has(getName(media)));
      this.#published.push(...moment.medias.map(getName));
      if (moment.medias.length > 0) await model.updateMomentList([moment]);
      else await model.deleteMomentList([moment]);
    }
  }

  async #scan() {
    this.#isSick = false;
    // Who hasn't made the family can only start the first scan.
    if (this.#isOwn || scanTimes.getLastScanStartTime(this.#familyId) === 0) {
      await ScanDetectManager.startScanDetect(this.#family);
    } else await ScanDetectManager.finishScans();
    // The run and its hand-overs go on after the calls above have returned. The extra turn lets
    // the code that follows the last answer run.
    while (scanState.isScanRunning || this.#handOverCount > 0) await nextTurn();
    await nextTurn();
  }

  /** The app is opened on the next day, and the user handles what the daily scan has found. */
  async #scanNextDay() {
    this.#isSick = false;
    this.#hasLoggedOut = false;
    // By then all results are written.
    while (!(await this.#isStored())) await nextTurn();
    vi.setSystemTime(Date.now() + day + 1);
    if (!this.#isCalm) this.#changeFolders();
    try {
      await ScanIncreaseManager.check();
    } catch {
      return;
    }
    // The log is empty, or says that the daily scan was cut short ('提前中断'), has finished
    // ('结束增量扫描') or was interrupted ('打断'). A logout ends the wait below as well, whatever the log
    // says.
    const hasEnded = () => /^$|提前中断|结束增量扫描|打断/.test(increaseLog.text);
    while (!this.#hasLoggedOut && !hasEnded()) await nextTurn();
    const finds = await ScanIncreaseManager.getValidMedias(this.#familyId);
    if (finds.length === 0) return;
    for (const media of finds) this.#check(media);
    const left = finds.filter(() => !this.#isCalm && this.#random.once(3));
    const moment = MomentItem.buildMoment(Date.now());
    moment.medias = finds.filter((media) => !left.includes(media));
    // Without an answer the app is closed.
    if (moment.medias.length > 0 && !(await this.#publish([moment]))) return;
    // Settles the finds that were taken and those that were left. The latter count as dropped only
    // from here on: if #publish got no answer, all finds may still be offered again.
    await ScanIncreaseManager.settleMedias(this.#familyId, finds);
    for (const media of left) this.#drop(media);
  }

  async #isStored() {
    if (!(await ScanFlowModel.hasPersistMomentItems(this.#familyId))) return true;
    const isKnown = await findKnownMedias(this.#familyId);
    const moments = await ScanFlowModel.getMomentItems(this.#familyId);
    return moments.every(({ medias }) => medias.every(isKnown));
  }

  /** The user looks at what waits, and takes it or drops it. */
  async #confirm() {
    if (!(await ScanFlowModel.hasPersistMomentItems(this.#familyId))) return;
    const moments = await ScanFlowModel.getMomentItems(this.#familyId);
    const medias = moments.flatMap((moment) => moment.medias);
    for (const media of medias) this.#check(media);
    if (this.#isCalm || !this.#random.once(3)) {
      await ScanFlowModel.startUpload(this.#familyId, MomentManager.addMomentList);
      return;
    }
    for (const media of medias) this.#drop(media);
    await ScanFlowModel.clearUpload(this.#familyId);
  }

  /** The user sees a photo. */
  #check(media: MediaItem) {
    expect(this.#dropped.has(getName(media)), `${media.path} is offered again`).toBe(false);
  }

  #drop(media: MediaItem) {
    this.#dropped.add(getName(media));
  }

  /** Gives the child's photos that no scan has found, and those that were published twice. */
  async play() {
    // The app may be on a new phone before the photos are.
    const { medias } = this.#gallery;
    this.#gallery.medias = [];
    // This scan of nothing must not pass for a complete one, or the photos put back below would
    // never be found.
    await this.#scan();
    this.#gallery.medias = medias;
    this.#isCalm = false;
    for (let count = 1 + this.#random.below(6); count > 0; count--) {
      if (this.#random.once(2)) await this.#scanNextDay();
      else await this.#scan();
      if (this.#random.once(2)) await this.#confirm();
      if (this.#random.once(2)) await this.#backUp();
    }
    this.#isCalm = true;
    this.#add(this.#away.splice(0));
    // A start time of 0 means that no scan has got going, and one later than the birth that older
    // photos are still to come. scanTimes counts in seconds, #birth in milliseconds.
    const isLeft = () => {
      const time = scanTimes.getLastScanStartTime(this.#familyId);
      return time === 0 || time > this.#birth / 1000;
    };
    await this.#backUp();
    // At least one scan runs, for the photos just back from #away. The limit of 40 makes a history
    // that never finishes fail through isLeft instead of hanging.
    for (let count = 0; count < 40 && (isLeft() || count === 0); count++) {
      await this.#confirm();
      await this.#scan();
    }
    await this.#confirm();
    for (let count = 0; count < 3; count++) {
      await this.#backUp();
      // Fewer finds are not offered.
      const now = Date.now();
      this.#add([1, 2, 3].map((age) => ({ ...this.#takePhoto(now - age), isChild: true })));
      await this.#scanNextDay();
    }
    await this.#backUp();
    const known = new Set([...this.#published, ...this.#dropped]);
    // Two failed detections excuse a photo. After a single one it has to be tried again.
    for (const [name, count] of this.#failures) if (count > 1) known.add(name);
    const lost = this.#gallery.medias.filter(
      (media) => media.isChild && media.dateAdded >= this.#birth && !known.has(getName(media)),
    );
    // In p1, p2, p1 the last p1 has index 2 but is first found at 0, so it counts as published
    // twice. So does a photo that was published although the user dropped it.
    const twice = this.#published.filter(
      (name, index) => this.#published.indexOf(name) < index || this.#dropped.has(name),
    );
    return { isLeft: isLeft(), lost, twice };
  }
}

const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

test('whatever happens, each photo of the child is published once', async () => {
  for (let seed = 1; seed <= 8; seed++) {
    // Each history has a new familyId, while the clock goes on from where the last one left it.
    const result = await new History(seed).play();
    expect(result, `history ${seed}`).toEqual({ isLeft: false, lost: [], twice: [] });
    // Each fault has been reported.
    takeErrors();
  }
});
