import { FamilyMoHelper } from '../../family/family_mo_helper';
import { FamilyModel } from '../../family/family_model';
import { scanTimes } from '../engine/scan_times';
import { supportScan } from '../support_scan';
import { toTimeText } from './increase_log';
import { day, increaseTimes } from './increase_times';

/** For developers: when the daily scan has looked for whom, as text. */
export async function getScanIncreaseInfo() {
  const lastCheck = toTimeText(await increaseTimes.getLastCheck());
  let info = `上次触发增量扫描时间: \n----${lastCheck}\n`;
  const add = (name: string, time: number) => {
    info += `${name}: \n----${toTimeText(time)}\n`;
  };
  for (const { familyId = '', roleType } of await getSupportScanFamilies()) {
    info += `--------------\n家庭id=${familyId}\n角色=${roleType}\n`;
    const firstScan = scanTimes.getFirstScanStartTime(familyId);
    if (firstScan > 0) add('首次正常扫描时间', Math.trunc(firstScan * 1000));
    const start = await increaseTimes.getStart(familyId);
    if (start > 0) add('本次增量扫描截止时间', start);
    const lastMoment = await FamilyMoHelper.getRecentlyPublishNewMoTime(familyId);
    if (lastMoment > 0) add('最近发mo时间', lastMoment);
    else info += '未发过mo\n';
  }
  return info;
}

/** For developers: makes all that has happened a day older, so that nobody has to wait for a scan. */
export async function decreaseScanInfoDay() {
  const goBack = (time: number, step = day) => Math.max(0, time - step);
  const lastCheck = await increaseTimes.getLastCheck();
  if (lastCheck > 0) await increaseTimes.setLastCheck(goBack(lastCheck));
  for (const { familyId = '' } of await getSupportScanFamilies()) {
    const firstScan = scanTimes.getFirstScanStartTime(familyId);
    if (firstScan > 0) scanTimes.setFirstScanStartTime(familyId, goBack(firstScan, day / 1000));
    const start = await increaseTimes.getStart(familyId);
    if (start > 0) await increaseTimes.setStart(familyId, goBack(start));
    const lastMoment = await FamilyMoHelper.getRecentlyPublishNewMoTime(familyId);
    if (lastMoment > 0) {
      await FamilyMoHelper.saveRecentlyPublishNewMoTime(familyId, goBack(lastMoment));
    }
  }
}

/** The user's families for which scans may look. */
export async function getSupportScanFamilies() {
  const families = await FamilyModel.getFamilies();
  return (families?.data ?? []).flatMap((family) => (family && supportScan(family) ? family : []));
}
