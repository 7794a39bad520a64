import { preferences } from '../../platform/preferences';

/** Of the phone, not of an account: nobody is asked again after a logout. */
const key = 'has_agree_privacy_agreement';

/** Whether the user has agreed to the app's terms. */
export const PrivacyAgreementUtil = {
  async checkPrivacyAgreement() {
    return preferences.getBool(key) ?? false;
  },

  async setAgreePrivacyAgreement(value: boolean) {
    preferences.set(key, value);
  },
};
