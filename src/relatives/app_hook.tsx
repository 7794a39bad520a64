import type { AppBizBaseHook } from '../shell/router/app_biz_base_hook';
import type { RouteParams } from '../shell/router/route_tree';
import type { Router } from '../shell/router/router';

/** How a family is made, and how it grows. */
export class AppHook implements AppBizBaseHook {
  onConfigureRoutes(router: Router) {
    router.define('/flarn/createFamilyPage', {
      handler: {
        async handlerFunc() {
          const { CreateFamilyPage } = await import('./create_family/create_family_page');
          return <CreateFamilyPage />;
        },
      },
      transitionType: 'cupertinoFullScreenDialog',
    });
    router.define('/flarn/invitedRoleTypeSelect', {
      handler: {
        async handlerFunc(_route, params) {
          const { InvitedRoleTypeSelectPage } = await import(
            './invited/invited_role_type_select_page'
          );
          return <InvitedRoleTypeSelectPage inviteItem={await readInvitation(params)} />;
        },
      },
      transitionType: 'native',
    });
    router.define('/flarn/babyInvitedPage', {
      handler: {
        async handlerFunc(_route, params) {
          const { BabyInvitedPage } = await import('./invited/baby_invited_page');
          return <BabyInvitedPage inviteItem={await readInvitation(params)} />;
        },
      },
      transitionType: 'native',
    });
  }
}

async function readInvitation({ familyInviteItem = '' }: RouteParams) {
  const { FamilyInviteItem } = await import('../family/family_invite_response');
  return FamilyInviteItem.fromJson(JSON.parse(familyInviteItem));
}
