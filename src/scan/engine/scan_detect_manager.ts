import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { getFamily } from '../../family/get_families';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { LatestRun } from '../../toolkit/latest_run';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { ScanIncreaseManager } from '../increase/scan_increase_manager';
import { EasterEggStatistics } from '../stats/easter_egg_statistics';
import { supportScan } from '../support_scan';
import { planScan } from './plan_scan';
import { ScanFlowModel } from './scan_flow_model';
import { ScanRun } from './scan_run';
import { scanState } from './scan_state';
import { scannedFamilies, scanTimes } from './scan_times';

/**
 * Scans the phone's gallery for the children of a family. There is one scan at a time. Pages follow it
 * through `scanState` and `scanDetectNotifier`, which load without the scan's own code.
 */
class Manager {
  /** Ends with the login or with the scanned family, and ends the scan. */
  readonly #login = new LatestRun();
  /** For whom a scan is about to start. */
  #starting: AbortSignal | undefined;
  /** The one that was scanned last, or is to be. */
  #familyId: string | undefined;

  constructor() {
    this.#login.start();
    zqAccountPlugin.changes.subscribe(() => this.#login.start());
    eventBus.on('EVENT_VOG_QUIT_FAMILY_SUCCESS', ({ family_id }) => {
      if (family_id === this.#familyId) this.#leaveFamily();
    });
    FamilyModel.subscribe(() => {
      const { lastFamilies } = FamilyModel;
      // Others can remove the user, too.
      const isGone = lastFamilies && this.#familyId && !getFamily(lastFamilies, this.#familyId);
      if (isGone) this.#leaveFamily();
    });
  }

  /**
   * Gives back once the scan runs. None starts while another one runs, nor while the family's results
   * of an earlier one wait for the user. Who calls this sees to it that photos are allowed.
   */
  async startScanDetect(family: FamilyItem, { isWanted = true } = {}) {
    const { signal } = this.#login;
    if (scanState.isScanRunning || this.#starting === signal) return;
    this.#starting = signal;
    try {
      const { familyId = '' } = family;
      this.#familyId = familyId;
      if ((await ScanFlowModel.hasPersistMomentItems(familyId)) || signal.aborted) return;
      ScanIncreaseManager.interrupt();
      const isOwn = await FamilyModel.isMyCreatedFamily(familyId);
      if (!isOwn) await scannedFamilies.add(familyId);
      if (signal.aborted) return;
      EasterEggStatistics.startStatic();
      eventBus.emit('SDM_EVENT_START_SCAN');
      void new ScanRun(family, planScan(family, isOwn), signal, isWanted).run();
    } finally {
      if (this.#starting === signal) this.#starting = undefined;
    }
  }

  #leaveFamily() {
    this.#familyId = undefined;
    this.#login.start();
  }

  /**
   * Goes on with what the user has had scanned for somebody else's family, if that was cut short, as by
   * the end of the app. Only those who have made a family are offered the rest.
   */
  async finishScans() {
    const { signal } = this.#login;
    const families = (await FamilyModel.getFamilies())?.data ?? [];
    for (const family of families) {
      if (!family || !supportScan(family) || !scanTimes.isUnfinished(family)) continue;
      if (!(await scannedFamilies.has(family.familyId ?? ''))) continue;
      if (!(await PermissionHelper.hasImagePermission()) || signal.aborted) return;
      await this.startScanDetect(family, { isWanted: false });
    }
  }
}

export const ScanDetectManager = new Manager();
