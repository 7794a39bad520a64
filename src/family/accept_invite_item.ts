/** Somebody who has just joined by an invitation of the user. */
export interface AcceptInviteItem {
  /** Never empty. */
  readonly nickname: string;
  /** Empty when there is no picture. */
  readonly avatarUrl: string;
}
