import { FamilyInviteModel } from '../../family/family_invite_model';
import { FamilyModel } from '../../family/family_model';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { readLocalData, saveToLocalData } from '../../shell/utils/local_data';
import { LatestRun } from '../../toolkit/latest_run';
import { intercept, type Middleware, type Store } from '../../toolkit/store';
import {
  InitUserCenterAction,
  InitUserCenterSuccessAction,
  RefreshUserCenterAction,
  RefreshUserCenterSuccessAction,
  UserCenterFamiliesAction,
  UserCenterLogoutAction,
  UserCenterMyFamilyQuit,
} from './user_center_actions';
import { StoredState, type UserCenterState } from './user_center_state';

type UserCenterStore = Store<UserCenterState>;

const fileName = 'usercenter';

/** What the actions of the user centre do besides computing its state. */
export function buildMiddleware(): Middleware<UserCenterState>[] {
  const inits = new LatestRun();
  return [
    intercept(InitUserCenterAction, (store, action, next) => {
      next(action);
      init(store, inits.start()).catch((error) => console.info(error));
    }),
    intercept(RefreshUserCenterAction, (store, action, next) => {
      next(action);
      refresh(store, inits.signal).catch((error) => console.info(error));
    }),
    intercept(UserCenterFamiliesAction, (store, action, next) => {
      const before = store.state;
      next(action);
      if (store.state !== before) save(store);
    }),
    intercept(UserCenterMyFamilyQuit, (store, action, next) => {
      next(action);
      save(store);
    }),
    // The file stays: only who is logged in with the same account gets to see it.
    intercept(UserCenterLogoutAction, (_store, action, next) => {
      inits.end();
      next(action);
    }),
  ];
}

/** The phone tells at once who is logged in, and the server what has changed since the last time. */
async function init(store: UserCenterStore, run: AbortSignal) {
  const change = (changes: UserCenterState) => {
    if (run.aborted) return;
    store.dispatch(new InitUserCenterSuccessAction({ ...store.state, ...changes }));
    save(store);
  };

  const accountInfo = await getAccount();
  const { uid = '' } = accountInfo ?? {};
  const { myFamilyId, defaultNickname } = await readStored(uid);
  change({ accountInfo, myFamilyId, defaultNickname });
  if (run.aborted || !accountInfo) return;

  await FamilyModel.getFamilies({ force: true });
  if (run.aborted) return;
  // Without an answer the last list counts, until there is another.
  const { lastFamilies } = FamilyModel;
  if (lastFamilies) store.dispatch(new UserCenterFamiliesAction(lastFamilies));
  const { familyId } = lastFamilies?.getMaxGroupTypeFamily() ?? {};
  const member = await FamilyInviteModel.getMemberInfo(familyId, uid);
  if (member) change({ defaultNickname: member.acctNickname });
}

async function refresh(store: UserCenterStore, run: AbortSignal) {
  const accountInfo = await getAccount();
  if (run.aborted || !accountInfo) return;
  store.dispatch(new RefreshUserCenterSuccessAction(accountInfo));
  save(store);
}

async function getAccount() {
  const isLogin = await zqAccountPlugin.isLogin();
  return isLogin ? zqAccountPlugin.currentAccountInfo() : undefined;
}

function save({ state }: UserCenterStore) {
  void saveToLocalData(fileName, StoredState.from(state));
}

/** What was known last of that account. */
async function readStored(uid: string): Promise<Partial<StoredState>> {
  try {
    const stored = StoredState.fromJson(await readLocalData(fileName));
    return stored.accountInfo?.uid === uid ? stored : {};
  } catch (error) {
    // The server knows all of it.
    console.info(error);
    return {};
  }
}
