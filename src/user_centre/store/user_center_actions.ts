import type { FamilyData } from '../../family/family_item';
import type { ZQAcntAccountInfo } from '../../shell/plugins/account_records';
import type { UserCenterState } from './user_center_state';

/** Somebody may have logged in, or created a family. */
export class InitUserCenterAction {}

export class InitUserCenterSuccessAction {
  constructor(readonly state: UserCenterState) {}
}

/** The user has changed the account's name or picture. */
export class RefreshUserCenterAction {}

export class RefreshUserCenterSuccessAction {
  constructor(readonly accountInfo: ZQAcntAccountInfo) {}
}

export class UserCenterLogoutAction {}

/** There is another list of the user's families. */
export class UserCenterFamiliesAction {
  constructor(readonly families: FamilyData) {}
}

/** The user no longer belongs to a family, which may be the one that they had created. */
export class UserCenterMyFamilyQuit {
  constructor(readonly familyId: string) {}
}
