import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { PermissionGroup, PermissionStatus } from '../../platform/host_api/phone_channel';
import { lifecycle } from '../../platform/lifecycle';
import { permissions } from '../../platform/permissions';
import { preferences } from '../../platform/preferences';
import { UserTrack } from '../../telemetry/user_track';
import type { Route } from '../../toolkit/navigator/route';
import { doubleTapTime } from '../../toolkit/use_toggle_tap';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { TopImageCenterInfoDialog } from '../../ui/dialog/top_image_center_info_dialog';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { AppLifeCycleWidget } from '../../ui/widgets/app_life_cycle_widget';
import { UserActiveDateRecorder } from './user_active_date_recorder';

const countKey = 'SP_KEY_SHOW_NOTI_DIALOG_COUNT';
const lastDayKey = 'SP_KEY_LAST_SHOW_NOTI_DIALOG_ACTICE_INDEX';

/** How often the user is ever asked. */
const maxCount = 3;

/** How long a parent looks at the album before being asked, in milliseconds. */
const arrivalTime = 2000;

/**
 * Asks the user to allow notifications where they matter: at most once while the app runs, and never
 * on two active days in a row.
 */
export class NotiPermissionManager {
  /** Undefined until somebody wants to ask. */
  #canShowNow: boolean | undefined;
  #hasTriggeredByScroll = false;
  #hasJumpedToSettingsFromDialog = false;
  #hasJumpedToSettingsFromSwitch = false;
  /** What the user wants with the switch in the settings. */
  #settingSwitchTarget = false;

  /** For the album, once its families are there. Alone in their family, nobody misses anything. */
  async checkPermissionAfterCreatorEnter() {
    if (!this.#checkCanShowNow()) return;
    await new Promise((resolve) => setTimeout(resolve, arrivalTime));
    const family = await FamilyModel.getMyCreatedFamily();
    if (family && (family.memberCnt ?? 0) > 1) await this.#checkNotiPermission(family);
  }

  /** For the end of a scroll through a family's moments. Lengths are in pixels. */
  async checkPermissionAfterScrollScreen(
    uid: string,
    family: FamilyItem,
    scrollOffset: number,
    screenHeight: number,
  ) {
    if (!this.#checkCanShowNow() || this.#hasTriggeredByScroll) return;
    if (family.createdBy === uid || scrollOffset <= 2 * screenHeight) return;
    this.#hasTriggeredByScroll = true;
    await this.#checkNotiPermission(family);
  }

  /** For a like in a family that somebody else has created. */
  async checkPermissionAfterLike(family: FamilyItem) {
    // Sooner the second tap of a double tap could answer.
    await new Promise((resolve) => setTimeout(resolve, doubleTapTime));
    if (this.#checkCanShowNow()) await this.#checkNotiPermission(family);
  }

  async isSystemPushNotificationOpen() {
    const status = await permissions.getStatus(PermissionGroup.notification);
    return status === PermissionStatus.granted;
  }

  /** For the switch in the settings. The callback runs if that has allowed notifications. */
  async onToggleNotiSettingSwitch(value: boolean, onDone: () => void) {
    this.#settingSwitchTarget = value;
    if (value && (await this.#request()) === PermissionStatus.granted) {
      onDone();
      return;
    }
    // Only there can they be switched off again.
    this.#hasJumpedToSettingsFromSwitch = true;
    await permissions.openSettings();
  }

  /** For the settings when the app comes back to the foreground. */
  async onSettingPageResume(refresh: () => void) {
    if (!this.#hasJumpedToSettingsFromSwitch) return;
    this.#hasJumpedToSettingsFromSwitch = false;
    const isOpen = await this.isSystemPushNotificationOpen();
    if (this.#settingSwitchTarget) Toast.show(isOpen ? '已开启通知' : '开启通知失败，请重试');
    else Toast.show(isOpen ? '关闭通知失败，请重试' : '已关闭通知，可能错过亲友消息');
    refresh();
  }

  /** Decides it once for as long as the app runs. */
  #checkCanShowNow() {
    this.#canShowNow ??= !isReachMaxShowNotiDailogCount() && !isLastShowDialogActiveLessThan1Day();
    return this.#canShowNow;
  }

  async #checkNotiPermission(family: FamilyItem) {
    if (await this.isSystemPushNotificationOpen()) return;
    await permissions.request(PermissionGroup.notification);
    if (await this.isSystemPushNotificationOpen()) return;
    // Somebody else may have asked meanwhile.
    if (this.#checkCanShowNow()) this.#showCustomPermissionDialog(family);
  }

  #showCustomPermissionDialog(family: FamilyItem) {
    this.#canShowNow = false;
    updateLastShowNotiPermissionDialogTime();
    increateShowNotiDialogCount();
    const codes = { spmc: 'push', spmd: 'push' };
    const params = { ev_ct: 'album', ...describeFamily(family) };
    const track = new UserTrack('kirn', { spmb: 'album', pageName: 'page_album' });
    void track.expose('push_display', { ...params }, codes);

    showZQDialog({
      builder: (route) => (
        <AppLifeCycleWidget
          onStateChange={(state) => {
            if (state === 'resumed') void this.#onDialogResume(route);
          }}
        >
          <TopImageCenterInfoDialog
            topImage="packages/scan_detect/assets/noti_permission_dialog_top.png"
            centerTitle="打开新消息通知"
            centerInfo="在手机设置中允许禾苗册通知，不错过宝贝的最新记录~！"
            leftBtn="稍后"
            rightBtn="去打开"
            onLeftBtnClick={() => {
              route.close();
              void track.click('push_click', { ...params, function: '0' }, codes);
            }}
            onRightBtnClick={() => {
              void this.#checkPermissionImmediately(route);
              void track.click('push_click', { ...params, function: '1' }, codes);
            }}
          />
        </AppLifeCycleWidget>
      ),
    });
  }

  async #checkPermissionImmediately(dialog: Route) {
    const status = await this.#request();
    if (status === PermissionStatus.granted) {
      dialog.close();
    } else if (status === undefined || status === PermissionStatus.denied) {
      this.#hasJumpedToSettingsFromDialog = true;
      await permissions.openSettings();
    }
  }

  /** The user may have come back from the phone's settings. */
  async #onDialogResume(dialog: Route) {
    console.info('_PermissionDialogContentState resumed');
    if (!this.#hasJumpedToSettingsFromDialog) return;
    const isOpen = await this.isSystemPushNotificationOpen();
    Toast.show(isOpen ? '已开启通知' : '开启通知失败，请重试');
    if (isOpen) dialog.close();
  }

  /** Lets the phone ask the user and gives what came of it, nothing if it asks no more. */
  async #request() {
    const status = await permissions.getStatus(PermissionGroup.notification);
    const isFinal = status === PermissionStatus.neverAskAgain;
    if (isFinal || PermissionHelper.isIOSNeverAskAgain(status)) return undefined;
    await permissions.request(PermissionGroup.notification);
    await untilQuestionHasGone();
    return permissions.getStatus(PermissionGroup.notification);
  }
}

/**
 * Phones answer before they tell that their question no longer covers the app. To whoever opens the settings
 * in between, that would be the return from there. It also ends when the user leaves the app instead.
 */
async function untilQuestionHasGone() {
  if (lifecycle.state !== 'inactive') return;
  await new Promise<void>((resolve) => {
    const stop = lifecycle.subscribe(() => {
      stop();
      resolve();
    });
  });
}

function isReachMaxShowNotiDailogCount() {
  const count = preferences.getInt(countKey) ?? 0;
  log(`isReachMaxShowNotiDailogCount == ${count}`);
  const isReached = count >= maxCount;
  if (isReached) log('isReachMaxShowNotiDailogCount == TRUE');
  return isReached;
}

/** Also on the day after the last time. */
function isLastShowDialogActiveLessThan1Day() {
  const current = UserActiveDateRecorder.getCurrUserActiveDateIndex();
  const last = preferences.getInt(lastDayKey) ?? 0;
  log(
    `isLastShowDialogActiveLessThan1Day() lastShowActiveIndex:${last} currActiveIndex:${current}`,
  );
  const isTooEarly = last > 0 && current - last <= 1;
  if (isTooEarly) log('isLastShowDialogActiveLessThan1Day == TRUE');
  return isTooEarly;
}

function updateLastShowNotiPermissionDialogTime() {
  const index = UserActiveDateRecorder.getCurrUserActiveDateIndex();
  preferences.set(lastDayKey, index);
  log(`updateLastShowNotiPermissionDialogTime == ${index}`);
}

function increateShowNotiDialogCount() {
  const count = (preferences.getInt(countKey) ?? 0) + 1;
  preferences.set(countKey, count);
  log(`increateShowNotiDialogCount == ${count}`);
}

function log(text: string) {
  console.info(`NotiPermissionManager.${text}`);
}

export const notiPermissionManager = new NotiPermissionManager();
