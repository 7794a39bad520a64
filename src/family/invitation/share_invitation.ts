import { clipboard } from '../../platform/clipboard';
import { shareToWeixin } from '../../shell/plugins/share_to_weixin';
import type { FamilyItem } from '../family_item';
import { FamilyService } from '../family_service';
import { getKidThumbData } from './kid_thumb_data';
import { sendInvitationByCode } from './send_invitation';

/** The clipboard is for phones without the chat app. */
export type InvitationShareType = 'CilpBoard' | 'WeChatFriend';

interface ShareAnswer {
  readonly success: boolean;
  /** The link of the invitation. */
  readonly share_url?: string;
}

/** Invites somebody by a link. The callback hears once how it went, whatever happens. */
export async function invitationShare(
  type: InvitationShareType,
  familyId: string,
  roleType: string,
  nickname: string,
  { callback }: { callback?: (answer: ShareAnswer) => void } = {},
) {
  let answer: ShareAnswer = { success: false };
  try {
    const invitation = await sendInvitationByCode(familyId, roleType, nickname);
    const url = invitation?.success && invitation.invitePageUrl;
    if (url) answer = await share(type, familyId, url);
  } catch (error) {
    console.info(error);
  }
  callback?.(answer);
}

async function share(type: InvitationShareType, familyId: string, url: string) {
  if (type === 'CilpBoard') {
    await clipboard.writeText(url);
    return { success: true, share_url: url };
  }
  const family = await FamilyService.getFamily(familyId);
  if (!family) return { success: false };
  return { success: await shareWithFriend(url, family), share_url: url };
}

/** Tells whether the user has sent it. */
async function shareWithFriend(url: string, family: FamilyItem) {
  const { kidsName, nickname = '' } = family;
  return shareToWeixin(url, {
    title: `我建了一个${kidsName}的成长相册，来看看吧`,
    content: `来自${kidsName}${nickname}的邀请`,
    thumbData: await getKidThumbData(family),
  });
}
