import { FamilyModel } from '../../family/family_model';
import { getFamilies } from '../../family/get_families';
import { CommentManager } from '../../interactions/comments/comment_manager';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { network } from '../../platform/network';
import { eventBus } from '../../shell/events/event_bus';
import { startTimelines } from '../../timeline/list/start_timelines';
import type { Store } from '../../toolkit/store';
import {
  ChangeNetworkAction,
  CleanFamilyAction,
  CreateFamilyAction,
  LoadUnreadMsgAction,
  NewMomentNoticeAction,
  QuitFamilyAction,
  ReceiveUnreadMsgAction,
  SwitchFamilyAction,
  UpdateFamilyAction,
} from './album_actions';
import type { MomentFeedsState } from './album_state';
import { createAlbumStore } from './create_album_store';

/** After them the user's families are no longer what they were. */
const familyEvents = [
  'EVENT_VOG_ACCEPT_INVITE_SUCCESS',
  'EVENT_VOG_BABY_INFO_UPDATED',
  'EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE',
] as const;

let store: Store<MomentFeedsState> | undefined;

/** The one store of the album's home and of all pages that lead on from there. */
export const FeedsStoreInstance = {
  getStore() {
    store ??= createSharedStore();
    return store;
  },

  /**
   * Asks the server which families the user has. The answer comes by way of the model. Without a
   * family the home page has to help.
   */
  async reloadFamilies() {
    await FamilyModel.getFamilies({ force: true });
    const { familyData } = FeedsStoreInstance.getStore().state;
    if (!getFamilies(familyData).length) eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
  },
};

function createSharedStore() {
  startTimelines();
  const store = createAlbumStore();
  store.dispatch(new LoadUnreadMsgAction());
  followFamilies(store);

  const followNetwork = () => store.dispatch(new ChangeNetworkAction(network.state === 'wifi'));
  followNetwork();
  network.subscribe(followNetwork);

  momentNotifier.subscribe(({ code, data }) => {
    if (code === 12) store.dispatch(new NewMomentNoticeAction(data.momentNotices));
  });
  CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code !== 2) return;
    const { familyId, unReadCount = 0, userImage = '' } = data;
    store.dispatch(new ReceiveUnreadMsgAction(familyId, unReadCount, userImage));
  });
  return store;
}

function followFamilies(store: Store<MomentFeedsState>) {
  const follow = () => {
    const families = FamilyModel.lastFamilies;
    // There are none from a login or logout until the new account's families come.
    store.dispatch(families ? new UpdateFamilyAction(families) : new CleanFamilyAction());
  };
  if (FamilyModel.lastFamilies) follow();
  FamilyModel.subscribe(follow);

  for (const event of familyEvents) eventBus.on(event, FeedsStoreInstance.reloadFamilies);
  eventBus.on('EVENT_VOG_QUIT_FAMILY_SUCCESS', ({ family_id }) => {
    store.dispatch(new QuitFamilyAction(family_id));
    void FeedsStoreInstance.reloadFamilies();
  });
  eventBus.on('EVENT_VOG_FAMILY_CREATED', async () => {
    const { uid = '' } = await FamilyModel.quickGetCurrAccountInfo();
    store.dispatch(new CreateFamilyAction(uid));
  });
  eventBus.on('EVENT_VOG_SWITCH_FAMILY', ({ family_id }) =>
    store.dispatch(new SwitchFamilyAction(family_id)),
  );
}
