import type { ZQAcntAccountInfo } from '../../shell/plugins/account_records';
import { flag, item, number, record, text } from '../../toolkit/record';

/** What the user centre shows of the user. Without an account nobody is logged in. */
export interface UserCenterState {
  readonly accountInfo?: ZQAcntAccountInfo;
  /** The family that the user has created. */
  readonly myFamilyId?: string;
  /** The user's name among the families, for an account without one. */
  readonly defaultNickname?: string;
}

/** What may be stored of an account: never its ticket. */
class StoredAccount extends record({
  uid: text('uid'),
  nickName: text('nickName'),
  avatar: text('avatar'),
  loginTimeStamp: number('loginTimeStamp'),
}) {}

/** The state as it is kept over a restart. */
export class StoredState extends record({
  isLogin: flag('is_login'),
  accountInfo: item('account_info', () => StoredAccount),
  myFamilyId: text('my_familyid'),
  defaultNickname: text('default_nickname'),
}) {
  static from({ accountInfo, myFamilyId, defaultNickname }: UserCenterState) {
    return StoredState.of({
      isLogin: accountInfo !== undefined,
      accountInfo: accountInfo && StoredAccount.fromJson(accountInfo.toJson()),
      myFamilyId,
      defaultNickname,
    });
  }
}
