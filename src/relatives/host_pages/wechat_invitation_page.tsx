/*
 * Offers a grid of roles to invite and shares a link for the one that is tapped. The route
 * parameters give the family, the joined members and the user's own role; members decide which
 * roles are still shown. A tap on a named role shares at once, while the cells for other relatives
 * and for friends first open a dialog that asks for a name. Both paths end in share, and each
 * reports the tap to the statistics.
 */
import { useEffect, useState } from 'react';
import { FamilyItem } from '../../family/family_item';
import { RoleType } from '../../family/role_type';
import type { PageParams } from '../../shell/router/app_pages';
import { ThirdPartyAppHelper } from '../../shell/utils/third_party_app_helper';
import { useSingleRun } from '../../toolkit/use_single_run';
import { assetUrl } from '../../ui/asset_url';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { TitledPage } from '../../ui/widgets/titled_page';
import { shareInvitationLink } from '../home/share_invitation_link';
import { readMembers } from '../read_params';
import { VogInviteRelativesStat } from '../relatives_stat';
import { InviteByNameDialog } from './invite_by_name_dialog';
import styles from './wechat_invitation_page.module.css';

const wechatIcon = { asset: 'assets/wechat.svg', package: 'vog_invitation' };
const addIcon = { asset: 'assets/add.svg', package: 'scan_detect' };

/** Invites relatives by WeChat, each for the role that the family still lacks. Only the host opens it. */
export function WechatInvitationPage(params: PageParams<'/flarn/wechatInvitationPage'>) {
  const { familyId, currentUserRoleType } = params;
  // Both values are parsed once and kept, so the grid doesn't change while the page is open. The
  // family serves only the statistics here; the link needs just familyId.
  const [family] = useState(() =>
    FamilyItem.fromJson(JSON.parse(params.currentFamilyItem ?? '{}')),
  );
  const [members] = useState(() => readMembers(params.joinedMembersList) ?? []);
  // It starts as true, so the heading shows until the check has answered. If the check fails, the
  // error is logged and the value stays true.
  const [hasWeChat, setHasWeChat] = useState(true);
  useEffect(() => {
    ThirdPartyAppHelper.checkWeChatInstalled().then(setHasWeChat, console.info);
  }, []);

  const share = (role: RoleType) => shareInvitationLink({ familyId }, role);

  const askName = (group: 'other_kinship' | 'friend') => {
    // The constant is used inside onSend, which is fine because that runs only after the user has
    // acted in the open dialog.
    const dialog = showZQDialog({
      child: (
        <InviteByNameDialog
          group={group}
          existNicks={members.flatMap(({ nickname }) => nickname ?? [])}
          hasWeChat={hasWeChat}
          onSend={async ({ roleType, nickname }) => {
            // These words are for the statistics alone. The link carries the group itself, friend
            // or other_kinship.
            const type = group === 'friend' ? 'friends' : 'relatives';
            VogInviteRelativesStat.clickDialogBtn(type, nickname, family);
            await share(new RoleType(group, roleType, nickname));
            // A link that was copied can be copied once more.
            if (hasWeChat) dialog.close();
          }}
        />
      ),
    });
  };

  // For a named role the promise lasts until the sharing is done, so the cell's single run covers
  // it. For the two cells that ask for a name it ends as soon as the dialog is open, and the
  // sending is then up to the dialog.
  const invite = async (role: RoleType) => {
    if (role.isKinship) {
      askName('other_kinship');
      VogInviteRelativesStat.clickInviteBtn('relatives', '其他亲友', family);
    } else if (role.isFriend) {
      askName('friend');
      VogInviteRelativesStat.clickInviteBtn('friends', '闺蜜', family);
    } else {
      // Whoever is in a group says themselves what the kids call them.
      const nickname = role.roleType === 'others' ? '' : role.nickname;
      VogInviteRelativesStat.clickInviteBtn(role.roleType, nickname, family);
      await share(new RoleType(role.roleGroup, role.roleType, nickname));
    }
  };

  // The cells for other relatives and friends can be used again and again, so they stay. Any other
  // role goes once a member holds it: with a member whose roleType is grandma, that cell is left
  // out.
  const isOpen = (role: RoleType) =>
    role.isKinship || role.isFriend || !members.some(({ roleType }) => roleType === role.roleType);

  return (
    <TitledPage title="微信邀请亲友">
      <img
        className={styles.picture}
        src={assetUrl('assets/invite_nav_title.png', 'vog_invitation')}
        width={242}
        height={88}
        alt=""
      />
      {hasWeChat && (
        <h2 className={styles.group}>
          <AssetIcon item={wechatIcon} width={20} height={20} color="var(--green)" />
          <span className={styles.line}>微信邀请亲友</span>
        </h2>
      )}
      <div className={styles.roles}>
        {RoleType.getBuildInAllMembers(currentUserRoleType)
          .filter(isOpen)
          .map((role) => (
            <RoleCell key={role.roleType} role={role} onTap={() => invite(role)} />
          ))}
      </div>
    </TitledPage>
  );
}

/** A long name stands in two lines. */
const longName = 6;

/**
 * It is a component of its own because each cell needs its own useSingleRun, and a hook can't be
 * called inside the map above.
 */
function RoleCell({ role, onTap }: { role: RoleType; onTap: () => Promise<void> }) {
  const [invite] = useSingleRun(onTap);
  const { roleType, nickname } = role;
  const avatar = RoleType.getInvitePageDefaultAvatarByRoleType(roleType);
  // A name of 2 characters gives half = 2, so the second line is empty. One of 6 is cut into 3 and
  // 3, one of 7 into 3 and 4. The button's label keeps the name whole.
  const half = nickname.length < longName ? nickname.length : longName / 2;
  return (
    <button
      type="button"
      className={styles.role}
      aria-label={nickname}
      onClick={() => void invite()}
    >
      <span className={styles.avatar}>
        <img src={assetUrl(avatar, 'vog_invitation')} alt="" />
        <span className={styles.add}>
          <AssetIcon item={addIcon} width={14} height={14} color="var(--emphasis80)" />
        </span>
      </span>
      <span>{nickname.slice(0, half)}</span>
      <span>{nickname.slice(half)}</span>
    </button>
  );
}
