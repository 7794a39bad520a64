import { FamilyMoHelper } from '../../family/family_mo_helper';
import { invitationService } from '../../family/invitation/invitation_service';
import { lifecycle } from '../../platform/lifecycle';
import { findPlace } from '../cards/find_place';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { type FeedItem, MomentStatus } from '../feed_item';
import type { MomentItem } from '../media/moment_item';
import { phoneUser } from '../phone_user';
import type { MomentModel } from '../stores/moment_model';
import { QivUploader } from '../upload/qiv_uploader';
import { UploadSwitchConfig } from '../upload/upload_switch_config';
import { VogUploadStat } from '../upload/vog_upload_stat';
import { lastScanType, ScanType } from './last_scan_type';
import { followCard, followDeletion, uploadMoments } from './moment_copies';
import { MomentFetcher } from './moment_fetcher';
import { momentNotifier } from './moment_notifier';
import { momentQueue, openMomentModel } from './moment_stores';
import { momentsAtWork } from './moments_at_work';
import { nameMedias } from './name_medias';
import { startWatch } from './start_watch';
import { statRun } from './stat_run';
import { withdrawMoments } from './withdrawals';

/** So long the page lives on at most after its requests have ended with it, in milliseconds. */
const closingTime = 1000;

interface HandOverOptions {
  /** Nobody else has the moments: without an answer they stay on the phone for the next try. */
  firstAuthScan?: boolean;
  /** Whether a timeline is to load what lies outside of its cards. */
  refresh?: boolean;
}

interface AddOptions extends HandOverOptions {
  /** The user has put the moments together. */
  manualAdd?: boolean;
  /** Out of what the daily scan has found. */
  fromScanIncrease?: boolean;
}

/**
 * Publishes new moments and has their files uploaded. Gives whether the backup has them, whatever
 * comes after that. It works on copies, which the caller may publish again after a failure; only
 * those of a first scan are taken as they are.
 */
export async function addMomentList(
  familyId: string,
  inputMomentList: readonly MomentItem[],
  options: AddOptions = {},
) {
  const { manualAdd = false, fromScanIncrease = false, firstAuthScan, refresh = true } = options;
  console.info(`addMomentList() [${familyId}] manualAdd: [${manualAdd}] refresh: [${refresh}]`);
  if (manualAdd) {
    lastScanType.set(familyId, fromScanIncrease ? ScanType.scanIncrease : ScanType.manual);
    if (!fromScanIncrease) void FamilyMoHelper.saveRecentlyPublishNewMoTime(familyId, Date.now());
  }
  for (const moment of inputMomentList) Object.assign(moment, { familyId, isUploading: false });
  const moments = firstAuthScan ? inputMomentList : inputMomentList.map((moment) => moment.clone());
  const uid = await phoneUser.find();
  await nameMedias(moments.flatMap(({ medias }) => medias));
  return momentsAtWork.hold(moments, async () => {
    let model: MomentModel;
    try {
      model = await openMomentModel(familyId);
      // After a logout nobody would bring the photos.
      if (phoneUser.uid !== uid) return false;
      await model.addMomentList(moments, { isOpen: true });
    } catch (error) {
      // The phone has no room for them.
      reportError(error);
      return false;
    }
    // They wait for the next login.
    if (phoneUser.uid !== uid) return true;
    return handOver(model, moments, { firstAuthScan, refresh });
  });
}

/** Brings moments of the phone's store to the server and to their upload. */
export async function handOver(
  model: MomentModel,
  moments: readonly MomentItem[],
  { firstAuthScan = false, refresh = true }: HandOverOptions,
) {
  const { familyId } = model;
  const { uid } = phoneUser;
  const cards = await MomentFetcher.preCreateMomentList(familyId, moments).catch(logFailure);
  if (!cards || cards === 'refused') {
    console.info(`addMomentList() ERROR!!!! 批量预创建moment失败 [${familyId}] ${moments.length}`);
    if (firstAuthScan) {
      // One that the server refuses for good must not hold up the others.
      const halves = cards === 'refused' && moments.length > 1 ? halve(moments) : [];
      for (const half of halves) {
        // Somebody else may have logged in meanwhile.
        if (phoneUser.uid === uid) await handOver(model, half, { firstAuthScan, refresh });
      }
      return true;
    }
    // Nobody would hear of it on a page that closes, in the background, or after a logout. Then the
    // moments stay, and the next try hands them over.
    await new Promise((resolve) => setTimeout(resolve, closingTime));
    if (lifecycle.isAppInBackground || phoneUser.uid !== uid) return true;
    return !(await withdraw(model, moments));
  }
  // What was given up before may have been the same, and the family would see both.
  void withdrawMoments(model);
  const wasUploading = momentQueue.isUploading(familyId);
  momentQueue.startUpload();
  if (!firstAuthScan) UploadSwitchConfig.beginInsertMoment();
  try {
    await takeCards(model, moments, cards);
    const alive = cards.filter(({ status }) => status !== MomentStatus.deleted);
    await placeCards(familyId, alive, refresh);
  } catch (error) {
    // What is missing comes with the next resume.
    reportError(error);
  } finally {
    momentQueue.endUpload();
    if (!firstAuthScan) UploadSwitchConfig.sumitMoment();
  }
  if (wasUploading) statRun('uploadadd', familyId);
  else if (!firstAuthScan) statRun('uploadstart', familyId);
  return true;
}

function halve<Item>(items: readonly Item[]) {
  const middle = Math.ceil(items.length / 2);
  return [items.slice(0, middle), items.slice(middle)];
}

function logFailure(error: unknown) {
  console.info(error);
  return undefined;
}

/** Gives whether the moments have left the phone. Without room for that they stay, and go on. */
async function withdraw(model: MomentModel, moments: readonly MomentItem[]) {
  try {
    await model.deleteMomentList(moments, { isWithdrawn: true });
    return true;
  } catch (error) {
    reportError(error);
    return false;
  }
}

/** Gives the moments their places on the server, and has their files uploaded. */
async function takeCards(
  model: MomentModel,
  moments: readonly MomentItem[],
  cards: readonly FeedItem[],
) {
  const start = performance.now();
  const lap = startWatch();
  const moves: [fromId: string, moment: MomentItem][] = [];
  for (const [place, card] of cards.entries()) {
    const moment = moments[place];
    if (!moment) continue;
    invitationService.onMomentPreCreated();
    // The phone may have it already, as when the last answer was lost.
    const known = model.getMomentItem(card.id ?? '');
    known?.medias.push(...moment.medias);
    moves.push([moment.momentId, known ?? moment]);
    void QivUploader.deleteUpload(followCard(known ?? moment, card));
  }
  await model.moveMomentList(moves).catch(reportError);
  // The first answer was lost, and the family has deleted some since.
  const deleted = cards.filter(({ status }) => status === MomentStatus.deleted);
  await followDeletion(
    model.familyId,
    deleted.map(({ id = '' }) => id),
  );
  const momentAdd = lap();
  const kept = moves
    .map(([, moment]) => moment)
    .filter((moment) => model.getMomentItem(moment.momentId) === moment);
  const times = await uploadMoments(model, kept);
  const total = Math.round(performance.now() - start);
  VogUploadStat.preCreateMomentStat(model.familyId, kept, { total, momentAdd, ...times });
}

async function placeCards(familyId: string, created: readonly FeedItem[], refresh: boolean) {
  const cards = await MomentControllerManager.getCacheItems(familyId);
  const places = new Map(created.map((card) => [card, findPlace(cards, card.rank)]));
  const within = created.filter((card) => places.get(card) === 'within');
  for (const card of within) card.dataSource = 'pre_create_add';
  await MomentControllerManager.insertCard(familyId, within);
  if (!refresh || within.length === created.length) return;
  const isAllBelow = created.every((card) => ['within', 'below'].includes(places.get(card) ?? ''));
  if (isAllBelow) momentNotifier.loadMoreData();
  else await MomentControllerManager.outdate(familyId);
}
