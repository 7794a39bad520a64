import type { Navigator } from '../../src/toolkit/navigator/navigator';
import type { Route } from '../../src/toolkit/navigator/route';
import { slideFromBelow } from '../../src/toolkit/navigator/transitions';
import type { App } from '../app';
import { PhonePage } from '../screen/phone_page';
import styles from './web_view.module.css';

/** Shows web pages over the app. */
export function serveWebView(app: App, screen: Navigator) {
  let last: { href: string; page: Route } | undefined;
  app.serve('jux_tivra_plugin', {
    openWebViewWithURL: ({ url }) => {
      const { protocol, href } = new URL(url, location.origin);
      if (!/^https?:$/.test(protocol)) throw new Error(`The web view opens no ${protocol} address`);
      // The second tap of a double tap opens nothing more.
      if (last?.page.isOpen && last.href === href) return;
      // Some pages refuse to be shown in a frame. The address opens them on their own.
      const address = (
        <a href={href} target="_blank" rel="noreferrer">
          {href}
        </a>
      );
      const page = screen.push({
        view: (route) => (
          <PhonePage title={address} onClose={() => route.close()}>
            <iframe
              className={styles.web}
              title={href}
              src={href}
              // A page must not lead the phone away.
              sandbox="allow-scripts allow-same-origin allow-forms allow-popups"
            />
          </PhonePage>
        ),
        transition: slideFromBelow,
      });
      last = { href, page };
    },
  });
}
