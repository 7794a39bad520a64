import type { LifecycleState } from '../../platform/host_api/phone_channel';

/** What is told all over the app, and what belongs to it. Areas add events that carry their records. */
export interface AppEvents {
  /** Nobody in the app hears it. */
  AppLifecycleStateEvent: { state: LifecycleState };
  EVENT_VOG_ACCEPT_INVITE_SUCCESS: undefined;
  EVENT_VOG_BABY_INFO_UPDATED: undefined;
  EVENT_VOG_CHECK_CREATE_FAMILY: undefined;
  EVENT_VOG_FAMILY_CREATED: undefined;
  EVENT_VOG_INIT_HEADER_ANIMATION: undefined;
  EVENT_VOG_INVITATION_FROM_INVITE: { src: 'deeplink' };
  EVENT_VOG_INVITATION_REFRESH: undefined;
  /** Nobody in the app emits it. */
  EVENT_VOG_INVITATION_SEND_CLICK: undefined;
  EVENT_VOG_INVITATION_TAB_GUIDE: { familyId: string };
  /** Nobody in the app hears it. */
  EVENT_VOG_INVITATION_TITLE_SHEET_VISIBILITY_CHANGE: boolean;
  EVENT_VOG_PLAY_HEADER_ANIMATION: undefined;
  EVENT_VOG_QUIT_FAMILY_SUCCESS: { family_id: string };
  EVENT_VOG_SWITCH_FAMILY: { family_id: string };
  EVENT_FEED_TAB_ACTION_SCROLL_TOP_REFRESH: undefined;
  EVENT_PRIVACY_AGREEMENT_CONFIRM: undefined;
  EVENT_PRIVACY_AGREEMENT_CANCEL: undefined;
  GALLERY_INTERACTION_DOWNLOAD: { feedItemId: string; currentIndex: number };
  GALLERY_INTERACTION_DOWNLOAD_CLOSE: { feedItemId: string; currentIndex: number };
  /** The tab's index. */
  JUMP_TO_PAGE: number;
  MULTI_TAB_ON_MAIN_PAGE_SELECTED_DOUBLE_TAP: undefined;
  SDM_EVENT_START_SCAN: undefined;
  SDM_EVENT_END_SCAN: undefined;
  SDM_EVENT_START_GET_IMG: undefined;
  SDM_EVENT_END_GET_IMG: { imgCount: number; skipCount: number };
  SDM_EVENT_SCAN_RESULT_HANDLED: undefined;
  SIM_EVENT_SCAN_INCREASE_RESULT: undefined;
  /** From the host: what the link says that has opened the app. */
  ZQLINK_SEND_BIZ_PARAM: Record<string, unknown> | undefined;
  /** Whether an invitation is shown. */
  family_init_finish: boolean;
  /** From the host. */
  msg_test_flarn: Record<string, unknown> | undefined;
  /** Nobody in the app hears it. */
  msg_test_native: Record<string, unknown>;
  /** Nobody in the app hears it. */
  usercenter_event_logout: undefined;
}
