/*
 * Keeps the look of the areas at the top and bottom of the screen, and draws them. A new look
 * enters through change, and the view follows it with useChanges. Sizes go the other way: the view
 * observes its two drawn areas and hands their heights to measure, which stores them as the safe
 * area. Both paths end in the same notification, so a listener hears of either.
 */
import { useEffect, useRef, useState } from 'react';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import type { SystemBarsLook } from '../../src/platform/host_api/phone_channel';
import { useChanges } from '../../src/toolkit/use_changes';
import type { App } from '../app';
import type { Settings } from '../settings';
import type { Launcher } from './launcher';
import styles from './system_bars.module.css';

/**
 * Serves as the starting look, as the one after a reset, and as the one while the app isn't shown.
 */
const usualLook: SystemBarsLook = { style: 'dark', visible: ['top', 'bottom'] };

/** What the phone draws over the app at the top and bottom of the screen. */
export class SystemBars extends ChangeNotifier<void> {
  /** How high the two are, in pixels. The app keeps clear of them. */
  safeArea = { top: 0, bottom: 0 };
  #look = usualLook;

  /**
   * The usual look has every field, so merging it in leaves nothing of what was set before.
   */
  constructor(app: App) {
    super();
    app.resets.subscribe(() => this.change(usualLook));
  }

  get look() {
    return this.#look;
  }

  /**
   * Fields that are left out stay as they are: a new style alone keeps what is visible. The merge
   * makes a new object, which also keeps the shared usual look unaltered.
   */
  change(look: Partial<SystemBarsLook>) {
    this.#look = { ...this.#look, ...look };
    this.notify();
  }

  measure(top: number, bottom: number) {
    // Without this, each report of the observer would notify listeners even when both heights are
    // the same as before.
    if (top === this.safeArea.top && bottom === this.safeArea.bottom) return;
    this.safeArea = { top, bottom };
    this.notify();
  }
}

interface SystemBarsViewProps {
  bars: SystemBars;
  settings: Settings;
  launcher: Launcher;
}

export function SystemBarsView({ bars, settings, launcher }: SystemBarsViewProps) {
  const isAppShown = useChanges(launcher, () => launcher.isAppShown);
  const appLook = useChanges(bars, () => bars.look);
  const network = useChanges(settings, () => settings.values.network);
  const topRef = useRef<HTMLDivElement>(null);
  const bottomRef = useRef<HTMLDivElement>(null);
  // The app's look is only set aside while the launcher is in front, and returns with the app.
  const look = isAppShown ? appLook : usualLook;

  useEffect(() => {
    const [top, bottom] = [topRef.current, bottomRef.current];
    if (!top || !bottom) return;
    // Either area's change measures both. Their divs stay in place when the look hides what is in
    // them, so the observer need not be set up again for a new look.
    const observer = new ResizeObserver(() => bars.measure(top.offsetHeight, bottom.offsetHeight));
    observer.observe(top);
    observer.observe(bottom);
    return () => observer.disconnect();
  }, [bars]);

  return (
    <div className={styles.bars} data-style={look.style}>
      <div ref={topRef} className={styles.top}>
        <div className={styles.camera} />
        {look.visible.includes('top') && (
          <>
            <Clock />
            <NetworkSign network={network} />
            <svg viewBox="0 0 26 14" aria-hidden="true">
              <rect x="1" y="1" width="21" height="12" rx="3.5" />
              <path d="M24.5 5v4" />
              <rect x="4" y="4" width="13" height="6" rx="1" className={styles.filled} />
            </svg>
          </>
        )}
      </div>
      <div ref={bottomRef} className={styles.bottom}>
        {look.visible.includes('bottom') && <div className={styles.handle} />}
      </div>
    </div>
  );
}

function Clock() {
  const [time, setTime] = useState(getTime);
  useEffect(() => {
    // Ticks every second though only minutes show, so a new minute appears about a second late at
    // most. In between the text is equal, and React has nothing to change.
    const timer = setInterval(() => setTime(getTime()), 1000);
    return () => clearInterval(timer);
  }, []);
  return <span className={styles.clock}>{time}</span>;
}

function getTime() {
  // The British locale gives 24 hours with leading zeros, such as 09:05.
  return new Date().toLocaleTimeString('en-GB', { hour: '2-digit', minute: '2-digit' });
}

function NetworkSign({ network }: { network: string }) {
  if (network === 'mobile') return <span className={styles.network}>5G</span>;
  // Any network but the mobile one gets the arcs; having none adds a stroke across them.
  return (
    <svg viewBox="0 0 20 14" aria-hidden="true">
      <path d="M1.5 5a12 12 0 0 1 17 0M4.5 8.2a7.8 7.8 0 0 1 11 0M7.6 11.2a3.5 3.5 0 0 1 4.8 0" />
      {network === 'none' && <path d="M3 13 17 1" />}
    </svg>
  );
}
