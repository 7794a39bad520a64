/// <reference types="vite/client" />
import { FamilyModel } from '../src/family/family_model';
import { MomentManager } from '../src/moments/engine/moment_manager';
import { MomentItem } from '../src/moments/media/moment_item';
import { ScanFlowModel } from '../src/scan/engine/scan_flow_model';
import { scanState } from '../src/scan/engine/scan_state';
import { increaseLog } from '../src/scan/increase/increase_log';
import { ScanIncreaseManager } from '../src/scan/increase/scan_increase_manager';
import { ScanOpenHelper } from '../src/scan/scan_open_helper';

// What the pages of the scan do with its services, on the app's own page.

async function getFamily() {
  const family = (await FamilyModel.getFamilies())?.data?.[0];
  if (!family?.familyId) throw new Error('The user has no family');
  return { family, familyId: family.familyId };
}

export const getFamilyId = async () => (await getFamily()).familyId;

export async function startScan() {
  const { family } = await getFamily();
  await ScanOpenHelper.startScan(family, { openUploadPage: false });
}

export const isScanning = () => scanState.isScanRunning;

export const getProgress = () => scanState.progress;

export async function countWaiting() {
  return ScanFlowModel.getMomentMediasCount(await getFamilyId());
}

/** The files that wait for the user, in their order on the page. */
export async function listWaiting(familyId: string) {
  const moments = await ScanFlowModel.getMomentItems(familyId);
  return moments.flatMap(({ medias }) => medias.map(({ path = '' }) => path));
}

/** Gives whether the backup has what has waited for the user. */
export async function confirm() {
  return ScanFlowModel.startUpload(await getFamilyId(), (familyId, moments) =>
    MomentManager.addMomentList(familyId, moments),
  );
}

/** How many photos the daily scan offers. */
export async function countNew() {
  return (await ScanIncreaseManager.getValidMedias(await getFamilyId())).length;
}

/** Gives whether the backup has what the daily scan has found. */
export async function publishNew() {
  const familyId = await getFamilyId();
  const moment = MomentItem.buildMoment(Date.now());
  moment.medias = await ScanIncreaseManager.getValidMedias(familyId);
  const options = { manualAdd: true, fromScanIncrease: true };
  return MomentManager.addMomentList(familyId, [moment], options);
}

export const getDailyLog = () => increaseLog.text;
