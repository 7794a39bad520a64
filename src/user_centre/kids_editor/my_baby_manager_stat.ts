import type { FamilyItem } from '../../family/family_item';
import { UserTrack } from '../../telemetry/user_track';

const userTrack = new UserTrack('kirn', { spmb: 'edit', pageName: 'page_edit' });

export const MyBabyManagerStat = {
  /** The user removes the whole family. */
  clickInviteTypeBtn({ familyId, statRoleType }: FamilyItem) {
    const params = { ev_ct: 'album', familyid: familyId ?? '', kinship: statRoleType };
    void userTrack.click('delete_family', params, { spmc: 'menu', spmd: 'delete' });
  },
};
