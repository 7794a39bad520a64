import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { ScanFlowModel } from '../../moments/stores/scan_flow_model';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { LatestRun } from '../../toolkit/latest_run';
import { ScanIncreaseManager } from '../increase/scan_increase_manager';
import { EasterEggStatistics } from '../stats/easter_egg_statistics';
import { planScan } from './plan_scan';
import { ScanRun } from './scan_run';
import { scanState } from './scan_state';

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
      if (family_id === this.#familyId) this.#login.start();
    });
  }

  /**
   * Gives back once the scan runs. None starts while another one runs, nor while the family's results
   * of an earlier one wait for the user. Who calls this sees to it that photos are allowed.
   */
  async startScanDetect(family: FamilyItem) {
    const { signal } = this.#login;
    if (scanState.isScanRunning || this.#starting === signal) return;
    this.#starting = signal;
    try {
      const { familyId = '' } = family;
      this.#familyId = familyId;
      if ((await ScanFlowModel.hasPersistMomentItems(familyId)) || signal.aborted) return;
      ScanIncreaseManager.interrupt();
      const isOwn = await FamilyModel.isMyCreatedFamily(familyId);
      if (signal.aborted) return;
      EasterEggStatistics.startStatic();
      eventBus.emit('SDM_EVENT_START_SCAN');
      void new ScanRun(family, planScan(family, isOwn), signal).run();
    } finally {
      if (this.#starting === signal) this.#starting = undefined;
    }
  }
}

export const ScanDetectManager = new Manager();
