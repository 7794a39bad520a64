import { FamilyModel } from '../../family/family_model';
import { getFamilyIds } from '../../family/get_families';
import { ChangeNotifier } from '../../platform/change_notifier';
import { device } from '../../platform/device';
import type { LifecycleState, NetworkState } from '../../platform/host_api/phone_channel';
import { lifecycle } from '../../platform/lifecycle';
import { network } from '../../platform/network';
import { preferences } from '../../platform/preferences';
import { JuxQivPlugin } from '../../shell/plugins/jux_qiv_plugin';
import { SwitchCode } from '../queue/queue_state';
import { isAllowed, SettingsManager } from './settings_manager';

interface SwitchChange {
  readonly code: SwitchCode;
  /** Without one it is for all families. */
  readonly familyId?: string;
}

/**
 * Decides when files may go out, and tells whenever that may have changed. Nothing in here waits, so
 * codes come in the order of what has caused them, and none is outdated when it is told.
 */
class UploadSwitch extends ChangeNotifier<SwitchChange> {
  #network = network.state;
  #isScanning = false;
  #isInserting = false;
  /** The last code for all families. */
  #lastCode: SwitchCode | undefined;

  constructor() {
    super();
    SettingsManager.subscribe(() => this.#followSetting());
    network.subscribe((state) => this.#followNetwork(state));
    lifecycle.subscribe((state) => this.#followLifecycle(state));
  }

  /** What holds for a family now. */
  getSwitchCode(familyId: string): SwitchCode {
    if (this.#pauseCode) return this.#pauseCode;
    const mayRun = !this.#needsForce || isAllowed(getForceKey(familyId));
    return mayRun ? SwitchCode.running : SwitchCode.mobileNetwork;
  }

  uploadSwitchFamilyEnable(familyId: string) {
    return this.getSwitchCode(familyId) === SwitchCode.running;
  }

  /**
   * After a start of the app and a login all uploads rest until they are told to run. The families may
   * be known only since then, and have missed why they wait.
   */
  appStart() {
    this.#lastCode = undefined;
    this.#resume();
  }

  scanDetectStart() {
    this.#isScanning = true;
    this.#pause();
  }

  scanDetectEnd() {
    this.#isScanning = false;
    this.#resume();
  }

  /** While new moments are handed to the uploader. */
  beginInsertMoment() {
    this.#isInserting = true;
    this.#pause();
  }

  sumitMoment() {
    this.#isInserting = false;
    this.#resume();
  }

  /** Lets a family use the mobile network, whatever the user has set for all, until its run ends. */
  enableForceMobileState(familyId: string) {
    preferences.set(getForceKey(familyId), true);
    if (this.#network === 'mobile') this.#resume([SwitchCode.running]);
  }

  disableForceMobileState(familyId: string) {
    // Else it has heard that it waits, and would try again what has just failed.
    if (!isAllowed(getForceKey(familyId))) return;
    preferences.set(getForceKey(familyId), false);
    const code = this.getSwitchCode(familyId);
    // A retry of the run has to say that it waits.
    if (code === SwitchCode.mobileNetwork) this.notify({ code, familyId });
  }

  /** Why all families have to wait. */
  get #pauseCode() {
    if (this.#isScanning) return SwitchCode.scanning;
    if (this.#isInBackground) return SwitchCode.inBackground;
    if (this.#isInserting) return SwitchCode.inserting;
    return this.#network === 'none' ? SwitchCode.noNetwork : undefined;
  }

  /** An iPhone's uploader goes on behind other apps. */
  get #isInBackground() {
    return device.isAndroid && ['paused', 'detached'].includes(lifecycle.state);
  }

  get #needsForce() {
    return this.#network === 'mobile' && !SettingsManager.checkMobileNetworkUploadPicEnable();
  }

  #followSetting() {
    if (this.#network !== 'mobile') return;
    if (SettingsManager.checkMobileNetworkUploadPicEnable()) this.#resume();
    else this.#tellFamilies([SwitchCode.mobileNetwork]);
  }

  #followNetwork(state: NetworkState) {
    const before = this.#network;
    this.#network = state;
    if (state === 'none') this.#tellAll(SwitchCode.noNetwork);
    else if (state === 'mobile' && before === 'wifi')
      this.#tellFamilies([SwitchCode.mobileNetwork]);
    else this.#resume();
  }

  #followLifecycle(state: LifecycleState) {
    if (state !== 'paused' && state !== 'resumed') return;
    if (device.isIos) {
      void JuxQivPlugin.setupRealTimeConifg({ maxCount: state === 'paused' ? 1 : 3 });
    } else if (state === 'paused') this.#pause();
    // An iPhone's uploads have gone on, but photos may have come that they wait for.
    if (state === 'resumed') this.#resume();
  }

  #pause() {
    if (this.#pauseCode) this.#tellAll(this.#pauseCode);
  }

  /** What still keeps all waiting is told only if they have last heard of something else. */
  #resume(familyCodes: SwitchCode[] = [SwitchCode.mobileNetwork, SwitchCode.running]) {
    if (this.#pauseCode) {
      if (this.#pauseCode !== this.#lastCode) this.#pause();
    } else if (this.#needsForce) this.#tellFamilies(familyCodes);
    else this.#tellAll(SwitchCode.running);
  }

  #tellAll(code: SwitchCode) {
    this.#lastCode = code;
    this.notify({ code });
  }

  /** Tells each of these codes to the families for which it holds. */
  #tellFamilies(codes: SwitchCode[]) {
    const familyIds = getFamilyIds(FamilyModel.lastFamilies);
    for (const code of codes) {
      for (const familyId of familyIds) {
        if (this.getSwitchCode(familyId) === code) this.notify({ code, familyId });
      }
    }
  }
}

const getForceKey = (familyId: string) => `forceMobileState_${familyId}`;

export const UploadSwitchConfig = new UploadSwitch();
