/*
 * Pushes a page onto the phone's navigator that has the address as its title and lists each
 * parameter by name and value.
 */
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import { slideFromRight } from '../../src/toolkit/navigator/transitions';
import { PhonePage } from '../screen/phone_page';
import styles from './native_page.module.css';

/** Stands in for a page that the app leaves to its host. */
export function openNativePage(screen: Navigator, url: string, params: Record<string, string>) {
  screen.push({
    // The view is handed its own route, so the page can close itself and the caller has nothing to
    // keep.
    view: (route) => (
      <PhonePage title={url} onClose={() => route.close()}>
        <p>The app has opened this page of its host.</p>
        <dl className={styles.params}>
          {Object.entries(params).map(([name, value]) => (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </PhonePage>
    ),
    transition: slideFromRight,
  });
}
