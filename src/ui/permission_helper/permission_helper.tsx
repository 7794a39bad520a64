import { device } from '../../platform/device';
import { PermissionGroup, PermissionStatus } from '../../platform/host_api/phone_channel';
import { permissions } from '../../platform/permissions';
import type { Route } from '../../toolkit/navigator/route';
import { showZQDialog } from '../dialog/show_zq_dialog';
import { ConfirmPermissionDialog } from './confirm_permission_dialog';
import { type PermissionAnswer, PermissionDialogContent } from './permission_dialog_content';

interface Explanation {
  readonly title: string;
  /** The path of a picture among our assets. */
  readonly iconPath: string;
  readonly permissionName: string;
  readonly description: string;
  /** What the user loses without the permission. */
  readonly cancelConfirmTips?: string;
}

interface PermissionSettings {
  /** Whether the user has to say once more that they don't want to. */
  cancelConfirm?: boolean;
}

/** Hears whether the user agrees, at most once. One who just goes back has not answered. */
type PermissionCallback = (isGranted: boolean) => void;

const title = '禾苗册需要获得以下权限';

const imageExplanation: Explanation = {
  title,
  iconPath: 'assets/pic.png',
  permissionName: '相册权限',
  description: '为您智能识别和导入宝贝照片',
  cancelConfirmTips: '若无相册权限，我们无法为您智能识别和导入宝贝的照片。',
};

const contactExplanation: Explanation = {
  title,
  iconPath: 'assets/contact.png',
  permissionName: '读取联系人信息',
  description: '一键邀请好友加入',
  cancelConfirmTips: '若无联系人权限，我们无法使用通讯录邀请。',
};

/** What the phone is being asked for. */
const requested = new Set<PermissionGroup>();

/** Asks for what a feature can't work without, and explains it to those who refuse. */
export const PermissionHelper = {
  /** Whether the user was sent to the phone's settings, and may come back with the permission. */
  isNeedResumeCheck: false,

  /** Asks nobody. */
  hasImagePermission: () => isGranted(getImageGroup()),

  /** Whether an iPhone won't ask the user any more. */
  isIOSNeverAskAgain: (status: PermissionStatus) =>
    device.isIos && (status === PermissionStatus.denied || status === PermissionStatus.restricted),

  requestImagePermissionWithDialog(callback: PermissionCallback, settings?: PermissionSettings) {
    console.info('PermissionHelper requestImagePermissionWithDialog');
    void PermissionHelper.requestPermissionWithDialog(
      getImageGroup(),
      imageExplanation,
      callback,
      settings,
    );
  },

  requestContactPermissionWithDialog(callback: PermissionCallback, settings?: PermissionSettings) {
    console.info('PermissionHelper requestContactPermissionWithDialog');
    void PermissionHelper.requestPermissionWithDialog(
      PermissionGroup.contacts,
      contactExplanation,
      callback,
      settings,
    );
  },

  /**
   * Completes as soon as the permission is there or the explanation is open. Until then the second
   * tap of a double tap starts nothing.
   */
  async requestPermissionWithDialog(
    permissionGroup: PermissionGroup,
    explanation: Explanation,
    callback: PermissionCallback,
    { cancelConfirm = false }: PermissionSettings = {},
  ) {
    if (requested.has(permissionGroup)) return;
    requested.add(permissionGroup);
    PermissionHelper.isNeedResumeCheck = false;
    let hasPermission: boolean;
    try {
      hasPermission = (await isGranted(permissionGroup)) || (await request(permissionGroup));
    } finally {
      requested.delete(permissionGroup);
    }
    if (hasPermission) callback(true);
    else explain(permissionGroup, explanation, callback, cancelConfirm);
  },
};

function explain(
  permissionGroup: PermissionGroup,
  explanation: Explanation,
  callback: PermissionCallback,
  cancelConfirm: boolean,
) {
  let confirmation: Route | undefined;

  /** Whoever comes first: the user may also have allowed it in the settings meanwhile. */
  const finish = (hasPermission: boolean) => {
    if (!dialog.isOpen) return;
    confirmation?.close();
    dialog.close();
    callback(hasPermission);
  };

  const authorize = async () => {
    const status = await permissions.getStatus(permissionGroup);
    if (status === PermissionStatus.neverAskAgain || PermissionHelper.isIOSNeverAskAgain(status)) {
      PermissionHelper.isNeedResumeCheck = true;
      await permissions.openSettings();
    } else if (await request(permissionGroup)) {
      finish(true);
    }
  };

  const confirmCancel = () => {
    confirmation = showZQDialog({
      builder: (route) => (
        <ConfirmPermissionDialog
          tips={explanation.cancelConfirmTips ?? ''}
          onChoice={(isWanted) => {
            route.close();
            if (isWanted) void authorize();
            else finish(false);
          }}
        />
      ),
      barrierDismissible: false,
    });
  };

  const handleAnswer = async (answer: PermissionAnswer) => {
    console.info(`_showRequestPermissionDialog ${answer}`);
    if (answer === 'ok') {
      await authorize();
    } else if (answer === 'resumeCheck') {
      if (PermissionHelper.isNeedResumeCheck && (await isGranted(permissionGroup))) finish(true);
    } else if (cancelConfirm) {
      confirmCancel();
    } else {
      finish(false);
    }
  };

  const dialog = showZQDialog({
    child: (
      <PermissionDialogContent
        {...explanation}
        canGoBack={!cancelConfirm}
        onConfirm={handleAnswer}
      />
    ),
    barrierDismissible: false,
  });
}

function getImageGroup() {
  return device.isIos ? PermissionGroup.photos : PermissionGroup.storage;
}

async function isGranted(group: PermissionGroup) {
  return (await permissions.getStatus(group)) === PermissionStatus.granted;
}

async function request(group: PermissionGroup) {
  await permissions.request(group);
  return isGranted(group);
}
