import type { ComponentType } from 'react';
import type { FamilyInviteItem } from '../family/family_invite_response';
import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import { PathItem } from '../shell/router/path_item';
import type { RouteParams } from '../shell/router/route_tree';
import type { Router } from '../shell/router/router';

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
  return ({ familyInviteItem }: RouteParams) => (
    <PathItem json={familyInviteItem} read={(json) => FamilyInviteItem.fromJson(json)}>
      {(inviteItem) => <Page inviteItem={inviteItem} />}
    </PathItem>
  );
}
