import { useEffect, useState } from 'react';
import { changeKidAvatar } from '../../family/change_kid_avatar';
import type { FamilyItem } from '../../family/family_item';
import { FamilyModel } from '../../family/family_model';
import { eventBus } from '../../shell/events/event_bus';
import { assetUrl } from '../../ui/asset_url';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { KidsAvatarList } from '../../ui/images/kids_avatar_list';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { kidPages } from './kid_pages';
import styles from './scan_page_avatar.module.css';

const editIcon = { asset: 'assets/upload/edit.svg', package: 'scan_detect' };

/** The family's children. Whoever has created the family can change them. */
export function ScanPageAvatar({ familyId }: { familyId: string }) {
  const [family, setFamily] = useState<FamilyItem>();
  const [uid, setUid] = useState<string>();

  useEffect(() => {
    const load = async () => {
      const [family, account] = await Promise.all([
        FamilyModel.getFamily(familyId),
        FamilyModel.quickGetCurrAccountInfo(),
      ]);
      if (!family) return;
      setFamily(family);
      setUid(account.uid);
    };
    void load();
    return eventBus.on('EVENT_VOG_BABY_INFO_UPDATED', () => void load());
  }, [familyId]);

  const kids = family?.kids ?? [];
  const { openManager, openAvatarPicker } = kidPages;
  const isCreator = uid !== undefined && uid === family?.createdBy;

  const changeAvatar = (index: number) =>
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      if (!isGranted) return;
      openAvatarPicker?.(async (png) =>
        Boolean(await changeKidAvatar(familyId, kids[index]?.kidId, png)),
      );
    });

  return (
    <div className={styles.kids}>
      <div className={styles.box}>
        <KidsAvatarList
          avatarUrls={kids.map((kid) => kid?.avatarUrl ?? '')}
          avatarSize={kids.length > 1 ? 52 : 66}
          borderWidth={2}
          itemOffset={50}
          onTapAvatar={isCreator && openAvatarPicker ? changeAvatar : undefined}
        />
        {isCreator && openManager && (
          <button
            type="button"
            className={styles.edit}
            aria-label="管理宝贝"
            onClick={() => openManager(familyId)}
          >
            <AssetIcon item={editIcon} width={20} height={20} />
          </button>
        )}
      </div>
      <img
        className={styles.tip}
        src={assetUrl('assets/upload/Triangle.png', 'scan_detect')}
        alt=""
      />
    </div>
  );
}
