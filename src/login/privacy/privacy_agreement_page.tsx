/*
 * Shows the consent question over a welcome picture and passes the answer on through the event
 * bus. Once the page has entered, the code of the next one is fetched in advance. The back key
 * never leads past the question; it can only end the app.
 */
import { useEffect } from 'react';
import { afterFrame } from '../../platform/after_frame';
import { eventBus } from '../../shell/events/event_bus';
import { appManager } from '../../shell/plugins/app_manager';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../../ui/asset_url';
import { agreementDelegate, PrivacyAgreementDialog } from './privacy_agreement_dialog';
import styles from './privacy_agreement_page.module.css';
import { PrivacyAgreementUtil } from './privacy_agreement_util';

/** What a new user sees first. Nothing else begins before they have agreed to the terms. */
export function PrivacyAgreementPage() {
  const route = useRoute();
  const hasEntered = useChanges(appNavigator, () => route.hasEntered);
  useEffect(() => {
    // Waits until the page has entered, so that loading doesn't disturb its movement.
    if (hasEntered) void loadNextPage();
  }, [hasEntered]);
  useBackGuard((mayExit) => {
    if (mayExit) void appManager.exit();
    // Refuses the pop in every case. Whether the app is ended depends on `mayExit` alone.
    return false;
  });

  return (
    <RouteAwareUserTrackWidget delegate={agreementDelegate}>
      <main className={styles.page}>
        <img className={styles.picture} src={assetUrl('assets/welcome.png', 'user')} alt="" />
        <PrivacyAgreementDialog onConfirm={confirmPrivacyAgreement} />
      </main>
    </RouteAwareUserTrackWidget>
  );
}

/** What comes next loads while the user reads. */
async function loadNextPage() {
  await afterFrame();
  // The module itself isn't used here. Once loaded it stays in the module cache, so a later import
  // of it needs no waiting.
  void import('../welcome/login_index_page');
}

function confirmPrivacyAgreement(agree: boolean) {
  // Comes before the event. `setAgreePrivacyAgreement` has no `await` ahead of its
  // `preferences.set`, so that call is made before listeners run. A refusal stores nothing, and
  // the question stays open for the next start.
  if (agree) void PrivacyAgreementUtil.setAgreePrivacyAgreement(true);
  eventBus.emit(agree ? 'EVENT_PRIVACY_AGREEMENT_CONFIRM' : 'EVENT_PRIVACY_AGREEMENT_CANCEL');
}
