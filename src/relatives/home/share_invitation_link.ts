import type { FamilyItem } from '../../family/family_item';
import { invitationService } from '../../family/invitation/invitation_service';
import { RoleType } from '../../family/role_type';
import { untilBack } from '../../shell/plugins/share_to_weixin';
import { ThirdPartyAppHelper } from '../../shell/utils/third_party_app_helper';
import { Toast } from '../../ui/toast/toast';
import { VogInviteRelativesStat } from '../relatives_stat';

const anybody = RoleType.of('others', '');

/**
 * Sends the link of an invitation to a friend in the chat app, or copies it on a phone without that.
 * Completes when the user is back.
 */
export async function shareInvitationLink(
  { familyId = '' }: Pick<FamilyItem, 'familyId'>,
  role = anybody,
) {
  const hasChat = await ThirdPartyAppHelper.checkWeChatInstalled();
  if (hasChat) VogInviteRelativesStat.sucShareStat();
  const sharing = new Promise<void>((resolve) => {
    const callback = ({ share_url }: { share_url?: string }) => {
      if (!share_url) Toast.show('邀请失败');
      else if (!hasChat) Toast.show('邀请链接已复制到剪贴板，可粘贴分享给亲友');
      resolve();
    };
    const type = hasChat ? 'WeChatFriend' : 'CilpBoard';
    const { roleType, nickname } = role;
    void invitationService.invitationShare(type, familyId, roleType, nickname, { callback });
  });
  await untilBack(sharing);
}
