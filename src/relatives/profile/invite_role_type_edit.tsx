/*
 * Lets the user choose another relation for one member and saves it on the server. The dialog
 * holds the choice and reports each change, which decides whether the save button is enabled;
 * saving reads the choice through the ref. The outcome leaves as events on the bus, since the page
 * that opened this one keeps its own copy of the member.
 */
import { useRef, useState } from 'react';
import { FamilyInviteModel } from '../../family/family_invite_model';
import { RoleType } from '../../family/role_type';
import { eventBus } from '../../shell/events/event_bus';
import type { PageParams } from '../../shell/router/app_pages';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { Toast } from '../../ui/toast/toast';
import { TitledPage } from '../../ui/widgets/titled_page';
import {
  type AddKinShipController,
  AddKinshipDialog,
  type RoleInfo,
} from '../invited/add_kinship_dialog';
import { readMembers } from '../read_params';
import styles from './invite_role_type_edit.module.css';

const track = { spmBPoint: 'editkinship', pageName: 'page_editkinship' };

/**
 * Codes in the server's answer: the first gets its own message, the second also makes the lists
 * refresh.
 */
const otherGroup = 14007;
const removed = 404;

/** Changes what the kids call a member, and with it which relative that is. */
export function InviteRoleTypeEdit(params: PageParams<'/flarn/inviteRoleTypeEdit'>) {
  const { familyId = '', memberId, zqId, roleGroup = '', roleType = '', nickname = '' } = params;
  const route = useRoute();
  const chooser = useRef<AddKinShipController>(null);
  const [canSave, setCanSave] = useState(false);
  // Parsed once, on the first render. It stays undefined if the path doesn't know the members, and
  // then no name counts as taken.
  const [members] = useState(() => readMembers(params.joinedMembersList));
  const names = members?.flatMap((member) => member.nickname ?? []) ?? [];
  // Drops only the first entry equal to the member's own name, so a namesake still blocks it. With
  // '奶奶' as nickname, ['妈妈', '奶奶', '奶奶'] becomes ['妈妈', '奶奶']. A nickname that isn't listed gives
  // index -1, and nothing is dropped.
  const taken = names.filter((_, index) => index !== names.indexOf(nickname));

  const isRoot = params.isRoot === 'true';
  /** The family can't do without its last parent. */
  const staysParent = isRoot && params.isSingleParent === 'true' && params.isMe === 'true';

  // Saving needs a valid name that differs from the present one. The same name under another role
  // type doesn't enable the button.
  const checkValidSave = (role: RoleInfo, isValid: boolean) =>
    setCanSave(isValid && role.nickname !== nickname);

  const [save] = useSingleRun(async () => {
    // Validates again at the moment of saving. Without a mounted dialog or with an invalid choice
    // nothing is sent.
    const role = chooser.current?.validate() && chooser.current.getCurrentRoleInfo();
    if (!role) return;
    const member = { id: Number(memberId), zqid: zqId, ...role };
    const code = await FamilyInviteModel.modifyMember(familyId, member);
    if (code !== 0) {
      Toast.show(code === otherGroup ? '只能修改为同等级的角色' : '保存失败，请稍后再试');
      // The list still has the member.
      if (code === removed) eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
      return;
    }
    eventBus.emit('EVENT_VOG_INVITATION_REFRESH');
    // Takes the type and name from the choice but keeps the group that the page was opened with.
    // InviterEditPage listens for this and updates its row without asking the server.
    eventBus.emit(
      'EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE',
      new RoleType(roleGroup, role.roleType, role.nickname),
    );
    route.close();
  });

  const saveButton = (
    <button type="button" className={styles.save} disabled={!canSave} onClick={save}>
      保存
    </button>
  );
  return (
    <RouteAwareUserTrackWidget delegate={track}>
      <TitledPage title="与宝贝的关系" right={saveButton}>
        <div className={styles.chooser}>
          <AddKinshipDialog
            ref={chooser}
            roleList={getRoleTypeList(isRoot, staysParent)}
            initRole={nickname ? { nickname, roleType } : undefined}
            otherRoleType={roleType}
            existNicks={taken}
            enableCustomRoleType={!staysParent}
            onRoleChange={checkValidSave}
          />
        </div>
      </TitledPage>
    </RouteAwareUserTrackWidget>
  );
}

/** The roles that the user may give. */
function getRoleTypeList(isRoot: boolean, staysParent: boolean) {
  const close = RoleType.getGrandParentsForInvited();
  // The last parent may only switch between parent roles. Custom names are turned off for the same
  // case.
  if (staysParent) return close.filter((role) => role.isParent);
  const others = RoleType.getKinShipMembersForInvite().filter((role) => role.isKinship);
  // Someone who isn't root sees no parent roles, so a grandmother can't make herself '爸爸'.
  return [...close.filter((role) => isRoot || !role.isParent), ...others];
}
