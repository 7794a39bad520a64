import { FamilyModel } from '../family/family_model';
import { getFamilies, getFamily } from '../family/get_families';
import { concatKidsNick } from '../family/kids_names';
import { CommentManager } from '../interactions/comments/comment_manager';
import { CommentEvent } from '../interactions/comments/comment_notifier';
import { MomentEvent, momentNotifier } from '../moments/engine/moment_notifier';
import { lifecycle } from '../platform/lifecycle';
import { network } from '../platform/network';
import { eventBus } from '../shell/events/event_bus';
import { Toast } from '../ui/toast/toast';
import {
  ChangeNetworkAction,
  CleanFamilyAction,
  CleanUnreadMsgAction,
  CreateFamilyAction,
  LoadUnreadMsgAction,
  NewMomentNoticeAction,
  QuitFamilyAction,
  ReceiveUnreadMsgAction,
  SwitchFamilyAction,
  UpdateFamilyAction,
} from './album_actions';
import { awaitHomePage } from './await_home_page';
import { createAlbumStore } from './create_album_store';
import { followRefusals } from './follow_refusals';
import { startTimelines } from './start_timelines';

/** After them the user's families are no longer what they were. */
const familyEvents = [
  'EVENT_VOG_ACCEPT_INVITE_SUCCESS',
  'EVENT_VOG_BABY_INFO_UPDATED',
  'EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE',
] as const;

/** How old the families may be when the user comes back to the app, in milliseconds. */
const maxAge = 30 * 60_000;

const store = createAlbumStore();
let hasStarted = false;

/** The one store of the album's home and of all pages that lead on from there. */
export const FeedsStoreInstance = {
  getStore: () => store,

  /**
   * From now on the store follows the user's families, and timelines all that changes their cards.
   * Who listens to the families only after that hears of them after the store.
   */
  start() {
    if (hasStarted) return;
    hasStarted = true;
    startTimelines();
    store.dispatch(new LoadUnreadMsgAction());
    followFamilies();
    followRefusals();
    followNews();
  },

  /**
   * Asks the server which families the user has. The answer comes by way of the model. Without a
   * family the home page has to help.
   */
  async reloadFamilies() {
    await FamilyModel.getFamilies({ force: true });
    if (!getFamilies(store.state.familyData).length) eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
  },
};

function followNews() {
  const followNetwork = () => store.dispatch(new ChangeNetworkAction(network.state === 'wifi'));
  followNetwork();
  network.subscribe(followNetwork);

  momentNotifier.subscribe(({ code, data }) => {
    if (code === MomentEvent.ON_NEW_MOMENT_RECEIVE) {
      store.dispatch(new NewMomentNoticeAction(data.momentNotices));
    } else if (code === MomentEvent.ON_MOMENT_DELETE) {
      const { familyId } = data;
      // Its likes and comments have gone with it.
      const isUnread = store.state.familyFlowUnreadMsg.get(familyId)?.unreadCount;
      if (isUnread) void CommentManager.getUnreadMsgCount(familyId);
    }
  });
  store.subscribe(() => {
    const { activeId = '', familyFlowUnreadMsg } = store.state;
    if (!familyFlowUnreadMsg.get(activeId)?.hasNewMoment) return;
    // The user is looking at them.
    store.dispatch(new CleanUnreadMsgAction(activeId, 'MOMENT'));
  });
  CommentManager.commentNotifier.subscribe(({ code, data }) => {
    if (code !== CommentEvent.ON_UNREAD_UPDATE) return;
    const { familyId, unReadCount = 0, userImage = '' } = data;
    store.dispatch(new ReceiveUnreadMsgAction(familyId, unReadCount, userImage));
  });
}

function followFamilies() {
  const follow = () => {
    const families = FamilyModel.lastFamilies;
    const before = getFamilies(store.state.familyData);
    // There are none from a login or logout until the new account's families come.
    store.dispatch(families ? new UpdateFamilyAction(families) : new CleanFamilyAction());
    if (!families) return;
    // Somebody has removed the user. Another family's album may have come to the front in its place.
    for (const { familyId = '', kids } of before) {
      if (getFamily(families, familyId)) continue;
      Toast.show(`你已不在${concatKidsNick(kids)}亲友团`, { duration: 2 });
    }
    const isAlone = before.length > 0 && !getFamilies(families).length;
    if (isAlone) eventBus.emit('EVENT_VOG_CHECK_CREATE_FAMILY');
  };
  if (FamilyModel.lastFamilies) follow();
  FamilyModel.subscribe(follow);
  lifecycle.subscribe(async (state) => {
    if (state !== 'resumed') return;
    // Whoever else asks for them now has done so by then.
    await awaitHomePage();
    await FamilyModel.refresh({ maxAge });
  });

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
