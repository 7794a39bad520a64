import { launchEventDispacher } from '../shell/events/launch_event_dispacher';
import { zqLinkEventDispacher } from '../shell/events/zq_link_event_dispacher';

/** From now on links to a family or a moment wait until the user's families are there. */
export function followLaunchLinks() {
  launchEventDispacher.dispose();
  zqLinkEventDispacher.register('home_page', launchEventDispacher.onLink);
  zqLinkEventDispacher.register('moment_detail', launchEventDispacher.onLink);
  launchEventDispacher.init();
}
