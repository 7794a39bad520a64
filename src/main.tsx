import './app.css';
import { startApp } from './app';
import { waitForOtherTabs } from './other_tabs';
import { captureErrors } from './platform/capture_errors';
import { openHostPort } from './platform/channels/host_port';
import { host } from './platform/channels/messenger';
import { lifecycle } from './platform/lifecycle';
import { network } from './platform/network';
import { takeHostCalls } from './shell/host_calls';
import { initConfig, initObserver, recordError } from './shell/telemetry_start_up';
import { followTextScale } from './shell/text_scale';
import { dropStrayClicks } from './toolkit/drop_stray_clicks';
import { followKeys } from './toolkit/follow_keys';
import { keepTaps } from './toolkit/keep_taps';
import { keepZoom } from './toolkit/keep_zoom';
import { followEscape } from './toolkit/navigator/follow_escape';

captureErrors((error) => {
  console.error(error);
  recordError(error);
});

const element = document.querySelector('#app');
if (!element) throw new Error('The page has no place for the app');

void waitForOtherTabs(element).then(() => {
  host.connect(openHostPort());
  takeHostCalls();
  lifecycle.followPage();
  network.followPage();
  followTextScale();
  keepZoom();
  followKeys();
  followEscape();
  keepTaps();
  dropStrayClicks();
  initConfig();
  initObserver();
  startApp(element);
});
