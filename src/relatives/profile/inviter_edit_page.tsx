/*
 * Shows one member of a family and lets the user change the relation or remove the member. It
 * starts with the member from the path, then replaces that with the server's answer, and later
 * applies role changes that arrive over the event bus. A change of role happens on a page of its
 * own, while removal goes from the menu through a confirm dialog to the server. Both hand on what
 * this page holds in state, so that state must follow each change.
 */
import { useEffect, useState } from 'react';
import { FamilyInviteModel } from '../../family/family_invite_model';
import { FamilyModel } from '../../family/family_model';
import { MemberItem } from '../../family/member_item';
import { RoleType } from '../../family/role_type';
import { eventBus } from '../../shell/events/event_bus';
import type { PageParams } from '../../shell/router/app_pages';
import { appRouter } from '../../shell/router/router';
import { TimelineUtil } from '../../shell/utils/timeline_util';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { assetUrl } from '../../ui/asset_url';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { TeskIcon, TeskIcons } from '../../ui/icons/tesk_icon';
import { VogCircleAvatar } from '../../ui/images/vog_circle_avatar';
import { Toast } from '../../ui/toast/toast';
import { TitledPage } from '../../ui/widgets/titled_page';
import { readMembers } from '../read_params';
import styles from './inviter_edit_page.module.css';

const menuIcon = { asset: 'assets/more.svg', package: 'vog_invitation' };

const track = {
  spmBPoint: 'editkinprofile',
  pageName: 'page_editkinprofile',
  params: { ev_ct: 'relatives' },
};

/** Says that the member has created the family. */
const creator = 14008;

/** One member of a family. Without an item it is the user. */
export function InviterEditPage({
  item,
  familyId = '',
  joinedMembersList,
  isMe,
  isRoot,
  isSingleParent,
}: PageParams<'/flarn/inviteEditPage'>) {
  const route = useRoute();
  // The initializer runs for the first render only. From then on the state is the truth, and the
  // path is not read again for the member.
  const [member, setMember] = useState(() =>
    item ? MemberItem.fromJson(JSON.parse(item)) : undefined,
  );
  // Kept as state because a change of role has to reach this list too.
  const [joinedMembers, setJoinedMembers] = useState(() => readMembers(joinedMembersList));
  /** What the server tells of the member, once it has. */
  const [info, setInfo] = useState<MemberItem>();
  const { nickname = '', roleType = '' } = member ?? {};
  // The flags are strings from the path, so they are compared with 'true'; a plain truth test
  // would accept 'false'.
  const canChangeRole = member && (isRoot === 'true' || isMe === 'true');

  // biome-ignore lint/correctness/useExhaustiveDependencies: it asks once
  useEffect(() => {
    // An empty answer leaves the member from the path in place. Otherwise both states are set:
    // info marks that the server has answered, and member feeds the relation row and the actions.
    const take = (loaded: MemberItem | undefined) => {
      if (!loaded) return;
      setInfo(loaded);
      setMember(loaded);
    };
    // A failed request is only logged. The page stays usable with the path's data, though without
    // avatar and account name.
    FamilyInviteModel.getMemberInfo(familyId, member?.zqid).then(take, console.info);
  }, []);

  // The function that eventBus.on returns ends the subscription. It subscribes anew when the id
  // changes, because the handler compares the list with the id it has captured.
  useEffect(
    () =>
      eventBus.on('EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE', (role) => {
        // Builds a new item instead of changing the old one, so React notices the new state.
        const change = (old: MemberItem) =>
          MemberItem.of({
            ...old,
            nickname: role.nickname,
            roleType: role.roleType,
            groupType: role.roleGroup,
          });
        setMember((old) => old && change(old));
        // Without this, a second edit would get the old list. After '奶奶' became '婆婆', the edit
        // page would still treat '奶奶' as taken by somebody.
        setJoinedMembers((all) => all?.map((one) => (one.id === member?.id ? change(one) : one)));
      }),
    [member?.id],
  );

  const changeRole = () => {
    // The path holds strings only, so flags and ids are converted. A missing flag becomes
    // 'undefined', which is not 'true' and so counts as no. Unknown members go as an empty list.
    appRouter.pushWithParams('/flarn/inviteRoleTypeEdit', {
      familyId,
      memberId: String(member?.id),
      zqId: member?.zqid ?? '',
      nickname,
      roleType,
      roleGroup: member?.groupType ?? '',
      showAllRoleType: isSingleParent === 'true' ? 'false' : String(isRoot),
      joinedMembersList: JSON.stringify(joinedMembers ?? []),
      isMe: String(isMe),
      isRoot: String(isRoot),
      isSingleParent: String(isSingleParent),
    });
  };

  // Runs once the dialog is confirmed. An answer other than 0 shows a toast and keeps the page
  // open; a request that throws gets the network message instead.
  const remove = async () => {
    if (!member) return;
    try {
      const code = await FamilyInviteModel.deleteMembers(familyId, [member]);
      if (code !== 0) {
        Toast.show(code === creator ? '不能删除创建家庭的人' : '删除失败');
        return;
      }
      // The lists are told to refresh only after the server has agreed, and then the page closes.
      eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
      route.close();
    } catch (error) {
      console.info(error);
      Toast.show('网络异常，请重试');
    }
  };

  const confirmRemove = async () => {
    const family = await FamilyModel.getFamily(familyId);
    // The || also replaces an empty name, which ?? would let through. For kids named 小米 and 豆豆 the
    // sentence speaks of '小米和豆豆'.
    const desc = `${nickname}将无法继续访问${family?.kidsNameV2 || '宝贝'}的禾苗册`;
    showZQDialog({
      child: <ConfirmDialog title={`确定删除${nickname}?`} desc={desc} onClickConfirm={remove} />,
    });
  };

  const showMenu = () =>
    BottomSheetModal.showMenu([{ title: '删除亲友', callback: () => void confirmRemove() }]);

  // Only root may remove somebody, and never themselves.
  const canRemove = isRoot === 'true' && isMe !== 'true';
  // Missing until the server has answered. A time of 0 counts as no visit as well, and both show
  // '尚无记录'.
  const visit = info?.lastAccessTime;
  // Follows the role type, so the placeholder changes together with the relation.
  const avatar = assetUrl(RoleType.getDefaultAvatarByRoleType(roleType), 'vog_invitation');

  return (
    <RouteAwareUserTrackWidget delegate={track}>
      <TitledPage title="亲友信息" right={canRemove ? <MenuButton onTap={showMenu} /> : undefined}>
        <dl className={styles.info}>
          <div className={styles.avatar}>
            <dt>头像</dt>
            <dd>
              {info && (
                <VogCircleAvatar
                  size={72}
                  url={info.avatarUrl}
                  imageSize={200}
                  placeholder={avatar}
                />
              )}
            </dd>
          </div>
          <Row name="昵称" value={info?.acctNickname} />
          <Row
            name="与宝贝的关系"
            value={nickname}
            onTap={canChangeRole ? changeRole : undefined}
          />
          <Row name="TA上传的照片/视频" value={info?.uploadFileCnt ?? 0} />
          <Row name="最近访问" value={visit ? TimelineUtil.format(visit) : '尚无记录'} />
        </dl>
      </TitledPage>
    </RouteAwareUserTrackWidget>
  );
}

function MenuButton({ onTap }: { onTap: () => void }) {
  return (
    <button type="button" className={styles.menu} aria-label="更多" onClick={onTap}>
      <AssetIcon item={menuIcon} color="var(--black)" />
    </button>
  );
}

interface RowProps {
  name: string;
  value?: string | number;
  /** Without it the row only tells. */
  onTap?: () => void;
}

/**
 * With onTap the value becomes a button with an arrow, otherwise it is plain text. A count of 0 is
 * still shown, since React renders the number.
 */
function Row({ name, value, onTap }: RowProps) {
  return (
    <div className={styles.row}>
      <dt>{name}</dt>
      <dd>
        {onTap ? (
          <button type="button" className={styles.change} onClick={onTap}>
            {value}
            <TeskIcon
              item={TeskIcons.arrowForward}
              width={12}
              height={12}
              color="var(--emphasis40)"
            />
          </button>
        ) : (
          value
        )}
      </dd>
    </div>
  );
}
