import { useEffect, useLayoutEffect, useRef } from 'react';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import { type HostPort, portOffer, wrapMessagePort } from '../../src/platform/channels/host_port';
import { type LifecycleState, lifecycleStates } from '../../src/platform/host_api/phone_channel';
import type { Navigator } from '../../src/toolkit/navigator/navigator';
import type { Route } from '../../src/toolkit/navigator/route';
import { useBackGuard } from '../../src/toolkit/navigator/use_back_guard';
import { useChanges } from '../../src/toolkit/use_changes';
import type { App } from '../app';
import styles from './launcher.module.css';

/** Starts the app, puts it into the background and brings it back. Its frame lies below all else. */
export class Launcher extends ChangeNotifier<void> {
  /** Told when the owner taps something in the app. */
  readonly taps = new ChangeNotifier<void>();
  readonly #frame: Route;
  #home: Route | undefined;
  #isRunning = true;
  #chosenState: LifecycleState = 'resumed';

  constructor(
    private readonly app: App,
    private readonly screen: Navigator,
    onStart: (port: HostPort) => void,
  ) {
    super();
    this.#frame = screen.openContainer(
      { id: 'phone', name: 'phone' },
      { view: () => <AppFrame launcher={this} onStart={onStart} onEnd={() => app.disconnect()} /> },
    );
    screen.subscribe(() => this.notify());
    app.resets.subscribe(() => {
      this.#chosenState = 'resumed';
      // The home screen doesn't belong to the app: the owner may have gone there while it loads.
      for (const route of this.#above) if (route !== this.#home) route.close();
    });
    app.serve('zq.flarn.io/app_manager', {
      moveToBackground: () => {
        this.goHome();
        return true;
      },
    });
  }

  get isRunning() {
    return this.#isRunning;
  }

  /** Whether the home screen is in front. */
  get isHome() {
    return this.screen.top === this.#home;
  }

  /** Whether no page of the phone covers the app. */
  get isAppShown() {
    return !this.#above.some((route) => route.isOpaque);
  }

  /** The state that was chosen, or a further one for what the phone shows above the app. */
  get lifecycle(): LifecycleState {
    const covered = this.#above.length > 0 ? 'inactive' : 'resumed';
    const shown = this.isAppShown ? covered : 'paused';
    const distance = (state: LifecycleState) => lifecycleStates.indexOf(state);
    return distance(shown) > distance(this.#chosenState) ? shown : this.#chosenState;
  }

  get #above() {
    return this.screen.layers.filter((route) => route.isOpen && route !== this.#frame);
  }

  choose(state: LifecycleState) {
    this.#chosenState = state;
    if (state === 'resumed') this.open();
    else this.notify();
  }

  /** Brings the app to the front, in place of all that the phone shows above it. */
  open() {
    this.screen.popUntil('/');
    this.resume();
  }

  /** Leaves the home screen: the app is there as it was, or started afresh if it has ended. */
  resume() {
    this.#chosenState = 'resumed';
    this.#isRunning = true;
    this.#home?.close();
    this.notify();
  }

  goHome() {
    if (this.#home?.isOpen) return;
    this.#home = this.screen.push({
      view: () => <HomeScreen onOpen={() => this.resume()} />,
      transition: {
        keyframes: [
          { opacity: 0, transform: 'scale(1.1)' },
          { opacity: 1, transform: 'none' },
        ],
        duration: 200,
        easing: 'ease-out',
      },
    });
  }

  end() {
    this.#isRunning = false;
    this.app.disconnect();
    this.goHome();
  }

  /**
   * The back key belongs to what the phone shows above the app, then to the app, and leads away from
   * one that can't take it yet.
   */
  goBack() {
    if (this.screen.top !== this.#frame) void this.screen.back();
    else if (this.app.isConnected) this.app.tell('host', 'back');
    else this.goHome();
  }
}

function AppFrame({
  launcher,
  onStart,
  onEnd,
}: {
  launcher: Launcher;
  onStart: (port: HostPort) => void;
  /** Also told when the app's page is only loaded anew. */
  onEnd: () => void;
}) {
  const isRunning = useChanges(launcher, () => launcher.isRunning);
  const frame = useRef<HTMLIFrameElement>(null);

  // Before the frame loads, so that the app finds its phone listening.
  useLayoutEffect(() => {
    const takePort = ({ source, origin, data, ports: [port] }: MessageEvent) => {
      if (source !== frame.current?.contentWindow || origin !== location.origin) return;
      if (data === portOffer && port) onStart(wrapMessagePort(port));
    };
    addEventListener('message', takePort);
    return () => removeEventListener('message', takePort);
  }, [onStart]);

  // The keyboard belongs to the app in front.
  const isInFront = useChanges(launcher, () => launcher.lifecycle === 'resumed');
  useEffect(() => {
    if (isInFront) frame.current?.focus();
  }, [isInFront]);

  // What lies above the app holds taps back anyway, and Chromium doesn't scroll a frame any more that
  // was swiped over while it was inert. The keyboard and screen readers are kept out below.
  useLayoutEffect(() => {
    if (!isInFront) frame.current?.closest('[inert]')?.removeAttribute('inert');
  }, [isInFront]);

  if (!isRunning) return null;
  return (
    <iframe
      ref={frame}
      className={styles.app}
      title="禾苗册"
      src="/app.html"
      tabIndex={isInFront ? undefined : -1}
      aria-hidden={!isInFront}
      onLoad={({ currentTarget: { contentWindow } }) => {
        contentWindow?.addEventListener('click', () => launcher.taps.notify(), true);
        contentWindow?.addEventListener('pagehide', onEnd);
      }}
    />
  );
}

function HomeScreen({ onOpen }: { onOpen: () => void }) {
  useBackGuard(() => false);
  const today = new Date().toLocaleDateString('en', {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
  });
  return (
    <div className={styles.home}>
      <p className={styles.date}>{today}</p>
      <button type="button" className={styles.icon} onClick={onOpen}>
        <img src="/icon.svg" alt="" />
        禾苗册
      </button>
    </div>
  );
}
