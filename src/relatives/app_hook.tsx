import type { ComponentType } from 'react';
import type { FamilyInviteItem } from '../family/family_invite_response';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { PageParams } from '../shell/router/app_pages';
import { PathItem } from '../shell/router/path_item';
import type { Router } from '../shell/router/router';

/** What pages about a member are told: "true" or "false", and the JSON of the family's members. */
type Membership = {
  isMe: string;
  /** Whether the user is a parent. */
  isRoot: string;
  isSingleParent: string;
  joinedMembersList: string;
};

declare module '../shell/router/app_pages' {
  interface AppPages {
    /** Without the JSON of a `MemberItem` it shows the user. */
    '/flarn/inviteEditPage': { familyId: string; item: string } & Membership;
    '/flarn/inviteRoleTypeEdit': {
      familyId: string;
      memberId: string;
      zqId: string;
      nickname: string;
      roleType: string;
      roleGroup: string;
      showAllRoleType: string;
    } & Membership;
    '/flarn/inviteShare': {
      sharePageUrl: string;
      kidsNicks: string;
      invitationNicks: string;
      inviteCount: string;
    };
    /** For several people, or for one role. */
    '/flarn/contactPage': {
      familyItem: string;
      multiSelectMode: string;
      roleGroup?: string;
      roleType?: string;
      nickname?: string;
      inviteId?: string;
    };
    /** The JSON of a `FamilyInviteItem`. */
    '/flarn/invitedRoleTypeSelect': { familyInviteItem: string };
    '/flarn/babyInvitedPage': { familyInviteItem: string };
    '/flarn/wechatInvitationPage': {
      familyId: string;
      currentFamilyItem: string;
      currentUserRoleType: string;
      joinedMembersList: string;
    };
    /** The JSON of a `FamilyInviteResponse`. */
    '/flarn/inviteNotice': { familyInviteResponse: string };
  }
}

/** How a family is made, and how it grows. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.definePages('cupertinoFullScreenDialog', {
      '/flarn/createFamilyPage': async () =>
        (await import('./create_family/create_family_page')).CreateFamilyPage,
      '/flarn/inviteEditPage': async () =>
        (await import('./profile/inviter_edit_page')).InviterEditPage,
      '/flarn/inviteRoleTypeEdit': async () =>
        (await import('./profile/invite_role_type_edit')).InviteRoleTypeEdit,
      '/flarn/wechatInvitationPage': async () =>
        (await import('./host_pages/wechat_invitation_page')).WechatInvitationPage,
      '/flarn/inviteNotice': async () =>
        (await import('./host_pages/invite_notice_page')).InviteNoticePage,
    });
    router.definePages('fadeIn', {
      '/flarn/inviteShare': async () => (await import('./share/invitation_share')).InvitationShare,
    });
    router.definePages('inFromRight', {
      '/flarn/contactPage': async () => (await import('./contacts/contact_page')).ContactPage,
    });
    router.definePages('native', {
      '/flarn/invitedRoleTypeSelect': async () =>
        withInvitation(
          (await import('./invited/invited_role_type_select_page')).InvitedRoleTypeSelectPage,
        ),
      '/flarn/babyInvitedPage': async () =>
        withInvitation((await import('./invited/baby_invited_page')).BabyInvitedPage),
    });
  }
}

/** Gives a page the invitation that its path holds as JSON. */
async function withInvitation(Page: ComponentType<{ inviteItem: FamilyInviteItem }>) {
  const { FamilyInviteItem } = await import('../family/family_invite_response');
  return ({ familyInviteItem }: PageParams<'/flarn/babyInvitedPage'>) => (
    <PathItem json={familyInviteItem} read={(json) => FamilyInviteItem.fromJson(json)}>
      {(inviteItem) => <Page inviteItem={inviteItem} />}
    </PathItem>
  );
}
