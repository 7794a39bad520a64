/** A kid as a form holds it, complete or not. */
export interface BabyInfo {
  readonly nickname: string;
  /** "M" or "F" */
  readonly gender?: string | undefined;
  readonly birthday?: Date | undefined;
  /** Whether the user has picked the birthday in this form. */
  readonly birthdayPicked: boolean;
}
