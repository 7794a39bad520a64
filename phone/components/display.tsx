import { afterFrame } from '../../src/platform/after_frame';
import { ChangeNotifier } from '../../src/platform/change_notifier';
import { useChanges } from '../../src/toolkit/use_changes';
import type { App } from '../app';
import styles from './display.module.css';
import type { Launcher } from './launcher';

interface DisplayLook {
  readonly isTurned: boolean;
  /** From 0 to 1. */
  readonly brightness: number;
}

const usualLook: DisplayLook = { isTurned: false, brightness: 1 };

/** How the phone is held, and how bright it is. Its own pages it shows upright and bright. */
export class Display extends ChangeNotifier<void> {
  #appLook = usualLook;

  constructor(
    app: App,
    private readonly launcher: Launcher,
  ) {
    super();
    app.resets.subscribe(() => this.#change(usualLook));
    launcher.subscribe(() => this.notify());
  }

  get look() {
    return this.launcher.isAppShown ? this.#appLook : usualLook;
  }

  /** Tells whether the screen has that shape now. One that fills the window can't be turned. */
  async turn(to: 'landscape' | 'portrait') {
    if (matchMedia('(width < 500px), (height < 480px)').matches) return false;
    this.#change({ isTurned: to === 'landscape' });
    await afterFrame();
    return true;
  }

  setBrightness(brightness: number) {
    this.#change({ brightness });
  }

  #change(look: Partial<DisplayLook>) {
    this.#appLook = { ...this.#appLook, ...look };
    this.notify();
  }
}

/** Darkens the screen. */
export function DisplayFilm({ display }: { display: Display }) {
  const brightness = useChanges(display, () => display.look.brightness);
  return <div className={styles.film} style={{ opacity: (1 - brightness) * 0.7 }} />;
}
