import { useRef } from 'react';
import { NavigatorView } from '../src/toolkit/navigator/navigator_view';
import { useChanges } from '../src/toolkit/use_changes';
import { DisplayFilm } from './components/display';
import { SystemBarsView } from './components/system_bars';
import { Panel } from './panel/panel';
import type { Phone } from './phone';
import styles from './phone_view.module.css';
import { useBrowserBack } from './use_browser_back';

/** The phone on the desk, with the panel beside it. On a real phone only its screen is left. */
export function PhoneView({ phone }: { phone: Phone }) {
  const { screen, launcher, settings, bars, display } = phone;
  const os = useChanges(settings, () => settings.values.os);
  const isTurned = useChanges(display, () => display.look.isTurned);
  const keys = useRef<HTMLDivElement>(null);
  useBrowserBack(launcher, keys);
  return (
    <div className={styles.desk} data-turned={isTurned || undefined}>
      <main className={styles.phone} data-os={os}>
        <div className={styles.screen}>
          <NavigatorView navigator={screen} />
          <SystemBarsView bars={bars} settings={settings} launcher={launcher} />
          <DisplayFilm display={display} />
        </div>
        <div ref={keys} className={styles.keys}>
          <button type="button" aria-label="Back" onClick={() => launcher.goBack()}>
            <svg viewBox="0 0 24 24" aria-hidden="true">
              <path d="M15 5l-7 7 7 7" />
            </svg>
          </button>
          <button type="button" aria-label="Home" onClick={() => launcher.goHome()}>
            <svg viewBox="0 0 24 24" aria-hidden="true">
              <circle cx="12" cy="12" r="7" />
            </svg>
          </button>
        </div>
      </main>
      <Panel phone={phone} />
    </div>
  );
}
