/*
 * Pairs the privacy policy and the licence agreement with their titles, both shown by the same
 * `PrivacyContentPage`.
 */
import { licenseAgreement } from './license_agreement';
import { PrivacyContentPage } from './privacy_content_page';
import { privacyPolicy } from './privacy_policy';

export const PrivacyPolicyPage = () => (
  <PrivacyContentPage title="禾苗册隐私权政策" body={privacyPolicy} />
);

export const LicenseAgreementPage = () => (
  <PrivacyContentPage title="软件许可及服务协议" body={licenseAgreement} />
);
