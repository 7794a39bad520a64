import { setting } from '../../platform/setting';

/** Those who review the app for the stores log in by name and password, in the same two fields. */
export function isReviewerAccountName(text: string) {
  const reviewerAccountNames = setting('VITE_REVIEWER_ACCOUNT_NAMES').match(/\S+/g) ?? [];
  return reviewerAccountNames.some((name) => name === text);
}

/** Whether it is worth asking the server, which knows the numbers better. */
export function isValidMobilePhoneNumber(text: string) {
  return text.length === 11 || isReviewerAccountName(text);
}

/** How long the code is that belongs to a phone number, or a reviewer's password. */
export function getCodeLength(phone: string) {
  return isReviewerAccountName(phone) ? 10 : 4;
}
