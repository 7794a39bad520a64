import type { UnreadItem } from '../../album_state/album_state';
import type { FamilyItem } from '../../family/family_item';
import type { TabType } from '../tabs/feeds_tab_item';
import { KidsRow } from './kids_row';
import { useBackupState } from './use_backup_state';

interface FeedsKidsProps {
  tabType: TabType;
  familyItem: FamilyItem;
  unreadItem: UnreadItem | undefined;
}

/** The children of one family, with what there is to know of its news, its scan and its backup. */
export function FeedsKids(props: FeedsKidsProps) {
  return <FamilyKids key={props.familyItem.familyId} {...props} />;
}

function FamilyKids({ tabType, familyItem, unreadItem }: FeedsKidsProps) {
  const [state, handleUploaded] = useBackupState(familyItem);
  return (
    <KidsRow
      tabType={tabType}
      kids={familyItem.kids}
      hasNews={Boolean(unreadItem?.unreadCount || unreadItem?.hasNewMoment)}
      backupState={state}
      onUploaded={handleUploaded}
    />
  );
}
