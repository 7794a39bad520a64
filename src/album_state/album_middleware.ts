/*
 * Adds the side effects to the album's actions: it saves families and unread items, deletes the
 * cards of families that have gone, asks for unread counts and has moments opened. Handlers pass
 * the action on with `next` and often compare the state before and after it. The handlers of one
 * store share `account`, whose signal stops work begun before the last cleaning, and `reading`,
 * which holds changes of unread items back until the stored ones are in the state.
 */
import { getFamilies, getFamilyIds } from '../family/get_families';
import { invitationService } from '../family/invitation/invitation_service';
import { FeedsDB } from '../feed/feeds_db';
import { CommentManager } from '../interactions/comments/comment_manager';
import { openedFamilies } from '../moments/opened_families';
import { afterFrame } from '../platform/after_frame';
import { cleanLocalData, readLocalData, saveToLocalData } from '../shell/utils/local_data';
import { LatestRun } from '../toolkit/latest_run';
import { loadCode } from '../toolkit/load_code';
import { intercept, type Middleware, type Store } from '../toolkit/store';
import {
  CleanFamilyAction,
  CleanUnreadMsgAction,
  EndScrollAction,
  InitUnreadMsgAction,
  LoadUnreadMsgAction,
  NewMomentNoticeAction,
  QuitFamilyAction,
  ReceiveUnreadMsgAction,
  UpdateFamilyAction,
} from './album_actions';
import { type MomentFeedsState, UnreadItem } from './album_state';

type AlbumStore = Store<MomentFeedsState>;

/** What the actions of the album do besides computing its state. */
export function buildMiddleware(): Middleware<MomentFeedsState>[] {
  const account = new LatestRun();
  account.start();
  let reading = Promise.resolve();

  /** What is new comes after what is stored, and is stored in turn. */
  async function changeUnread(store: AlbumStore, action: object, next: (action: object) => void) {
    // Taken before the wait, because afterwards `account.signal` may already belong to the next
    // account.
    const { signal } = account;
    await reading;
    if (signal.aborted) return;
    const before = store.state.familyFlowUnreadMsg;
    next(action);
    const items = store.state.familyFlowUnreadMsg;
    // The reducers hand back the same map when nothing changes, so clearing a count that is
    // already 0 writes no file.
    if (items === before) return;
    await saveToLocalData('family_unread', Object.fromEntries(items));
  }

  return [
    intercept(UpdateFamilyAction, async (store, action, next) => {
      const { signal } = account;
      // Must be read before the action goes on, since the new list replaces the old one. From "a
      // b" to "a b c", only "c" has its unread count asked for.
      const known = new Set(getFamilyIds(store.state.familyData));
      changeFamilies(store, action, next);
      // The tabs come first.
      await afterFrame();
      if (signal.aborted) return;
      void saveToLocalData('family', action.familyData);
      for (const familyId of getFamilyIds(action.familyData)) {
        if (!known.has(familyId)) void CommentManager.getUnreadMsgCount(familyId);
      }
      await openMoments(store, signal);
    }),

    intercept(QuitFamilyAction, changeFamilies),

    intercept(LoadUnreadMsgAction, (store, action, next) => {
      // Set before anything else can be dispatched, so that a change sent right after this action
      // already waits. `readUnread` catches its own errors, so a file that can't be read doesn't
      // block later changes.
      reading = readUnread(store, account.signal);
      next(action);
    }),
    intercept(ReceiveUnreadMsgAction, changeUnread),
    intercept(CleanUnreadMsgAction, changeUnread),
    intercept(NewMomentNoticeAction, changeUnread),

    intercept(CleanFamilyAction, (store, action, next) => {
      // Comes first: whatever still waits for a frame, a file or the moments finds its signal
      // aborted and writes nothing for the account that has gone.
      account.start();
      void cleanLocalData('family');
      void cleanLocalData('family_unread');
      changeFamilies(store, action, next);
      openedFamilies.clear();
    }),

    intercept(EndScrollAction, (_store, action, next) => {
      if (action.offset > 2 * innerHeight) invitationService.hasSlidingTwoScreens();
      next(action);
    }),
  ];
}

/** Lets the state have other families. Nothing shows the cards of those that go. */
function changeFamilies(store: AlbumStore, action: object, next: (action: object) => void) {
  const before = getFamilyIds(store.state.familyData);
  next(action);
  const after = new Set(getFamilyIds(store.state.familyData));
  // From "a b" to "b c" only the cards of "a" are deleted. After a cleaning no family is left, so
  // those of all earlier ones go.
  for (const id of before) if (!after.has(id)) void FeedsDB.deleteAllById(id);
}

/** Has the engine open what the phone has of the families, and go on with their backups. */
async function openMoments(store: AlbumStore, account: AbortSignal) {
  const { MomentManager } = await loadCode(() => import('../moments/engine/moment_manager'));
  const families = getFamilies(store.state.familyData);
  if (account.aborted || !families.length) return;
  // Whoever waits for the moments goes on with those that there are.
  await MomentManager.loadAllFamilyData(families).catch(reportError);
  // Loading takes time. Without this second check, families of the last account could be added
  // after `openedFamilies` has been cleared.
  if (account.aborted) return;
  openedFamilies.add(families.flatMap(({ familyId }) => familyId ?? []));
}

async function readUnread(store: AlbumStore, account: AbortSignal) {
  try {
    const stored = Object.entries(await readLocalData('family_unread'));
    if (account.aborted) return;
    const items = stored.map(([familyId, item]) => [familyId, UnreadItem.fromJson(item)] as const);
    // This replaces the whole map, which loses nothing that came after loading began, as
    // `changeUnread` waits for this function to end.
    store.dispatch(new InitUnreadMsgAction(new Map(items)));
  } catch (error) {
    // The server counts them anew.
    console.info(error);
  }
}
