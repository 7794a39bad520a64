/*
 * Asks for confirmation before the user leaves a family, then sends the request and spreads the
 * news. showQuitFamilyDialog opens the dialog with a callback, and the dialog runs that callback
 * only when the service reports success. The callback records the statistic and hands the family
 * id to tellFamilyLeft.
 */
import type { FamilyItem } from '../../family/family_item';
import { FamilyService } from '../../family/family_service';
import { concatKidsNick } from '../../family/kids_names';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { DialogPanel } from '../../ui/dialog/dialog_panel';
import { PillButton } from '../../ui/dialog/pill_button';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { Toast } from '../../ui/toast/toast';
import { VogInviteRelativesStat } from '../relatives_stat';
import type { InvitationInfo } from './invitation_info';
import styles from './quit_family_dialog.module.css';
import { tellFamilyLeft } from './tell_family_left';

interface QuitFamilyDialogProps {
  family: FamilyItem;
  onQuit: () => void;
}

function QuitFamilyDialog({ family, onQuit }: QuitFamilyDialogProps) {
  const route = useRoute();
  const kids = concatKidsNick(family.kids);
  const title = `确定退出${kids}亲友团`;

  // Success and failure both close the dialog. A failure shows a toast and leaves onQuit uncalled,
  // so the cached families stay as they were.
  const [quit] = useSingleRun(async () => {
    const hasQuit = await FamilyService.quitFamily(family.familyId ?? '');
    if (!hasQuit) Toast.show('退出家庭失败');
    route.close();
    if (hasQuit) onQuit();
  });

  // Cancel is the primary button here, and it closes the dialog without a request.
  return (
    <DialogPanel label={title} className={styles.dialog}>
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.warning}>您将无法继续访问{kids}的禾苗册</p>
      <div className={styles.buttons}>
        <PillButton onClick={quit}>退出</PillButton>
        <PillButton isPrimary onClick={() => route.close()}>
          取消
        </PillButton>
      </div>
    </DialogPanel>
  );
}

/** Asks whether the user wants to leave the family in front, and tells all who have to know. */
export function showQuitFamilyDialog({ family }: InvitationInfo) {
  // No opensAlbum is passed, so tellFamilyLeft brings the album to the front only when no other
  // family is left.
  const tellAll = () => {
    VogInviteRelativesStat.quitFamilyAction(family);
    tellFamilyLeft(family.familyId ?? '');
  };
  showZQDialog({ child: <QuitFamilyDialog family={family} onQuit={tellAll} /> });
}
