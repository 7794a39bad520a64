import { afterFrame } from '../../platform/after_frame';
import { scrollNotifications } from '../../toolkit/scroll_notifications';

/** The app rests once so many frames in a row have come in time and nothing has moved. */
const calmFrames = 30;
const frameTime = 50;

/** Some phones are never that fast, in milliseconds. */
const patience = 10_000;

/** Completes once the user has the first screens and does nothing that has to be smooth. */
export async function waitForRest() {
  const end = performance.now() + patience;
  for (let count = 0; count < calmFrames && performance.now() < end; ) {
    const start = performance.now();
    await afterFrame();
    const isCalm =
      performance.now() - start < frameTime && scrollNotifications.scrollers.length === 0;
    count = isCalm ? count + 1 : 0;
  }
}
