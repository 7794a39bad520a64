import { FamilyModel } from '../../family/family_model';
import { eventBus } from '../../shell/events/event_bus';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { type Reducer, reduce, Store } from '../../toolkit/store';
import {
  InitUserCenterAction,
  InitUserCenterSuccessAction,
  RefreshUserCenterSuccessAction,
  UserCenterFamiliesAction,
  UserCenterLogoutAction,
  UserCenterMyFamilyQuit,
} from './user_center_actions';
import { buildMiddleware } from './user_center_middleware';
import type { UserCenterState } from './user_center_state';

const reducers: Reducer<UserCenterState>[] = [
  reduce(InitUserCenterSuccessAction, (_state, action) => action.state),
  reduce(RefreshUserCenterSuccessAction, (state, { accountInfo }) => ({ ...state, accountInfo })),
  reduce(UserCenterLogoutAction, () => ({})),
  reduce(UserCenterFamiliesAction, (state, { families }) => {
    const myFamilyId = families.getMyCreatedFamily(state.accountInfo?.uid)?.familyId;
    return myFamilyId === state.myFamilyId ? state : { ...state, myFamilyId };
  }),
  reduce(UserCenterMyFamilyQuit, (state, { familyId }) =>
    state.myFamilyId === familyId ? { ...state, myFamilyId: '' } : state,
  ),
];

let store: Store<UserCenterState> | undefined;

/** The one store of the user centre. From its first use on it follows who uses the app. */
export const UserStoreInstance = {
  get store() {
    store ??= createSharedStore();
    return store;
  },
};

function createSharedStore() {
  const store = new Store<UserCenterState>({}, reducers, buildMiddleware());
  const init = () => store.dispatch(new InitUserCenterAction());
  zqAccountPlugin.onAccounLoginSuccess(init);
  zqAccountPlugin.onAccountLogoutSuccess(() => store.dispatch(new UserCenterLogoutAction()));
  FamilyModel.subscribe(() => {
    const { lastFamilies } = FamilyModel;
    if (lastFamilies) store.dispatch(new UserCenterFamiliesAction(lastFamilies));
  });
  eventBus.on('EVENT_VOG_FAMILY_CREATED', init);
  eventBus.on('EVENT_VOG_QUIT_FAMILY_SUCCESS', ({ family_id }) =>
    store.dispatch(new UserCenterMyFamilyQuit(family_id)),
  );
  init();
  return store;
}
