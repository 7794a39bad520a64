/*
 * Sends the app the traits of its phone, and after the first time only those that differ from what
 * it was last told.
 */
import type { App } from '../app';
import type { Settings } from '../settings';
import type { Launcher } from './launcher';
import type { SystemBars } from './system_bars';

/** Tells the app what it runs on. */
export class Platform {
  #told: Record<string, unknown> = {};

  constructor(
    private readonly app: App,
    private readonly settings: Settings,
    private readonly launcher: Launcher,
    private readonly bars: SystemBars,
  ) {
    for (const source of [settings, launcher, bars]) source.subscribe(() => this.#tellChanges());
  }

  /**
   * Forgets what was told, so that an app that knows nothing yet gets the traits in full.
   */
  tellAll() {
    this.#told = {};
    this.#tellChanges();
  }

  #tellChanges() {
    const { os, textScale, volume, network } = this.settings.values;
    const { lifecycle } = this.launcher;
    const { safeArea } = this.bars;
    const traits = { os, textScale, volume, network, lifecycle, safeArea };
    // Compared by identity: a new safe area object counts as a change even with equal numbers.
    const changes = Object.entries(traits).filter(([key, value]) => value !== this.#told[key]);
    if (changes.length === 0) return;
    this.#told = traits;
    this.app.tell('host', 'platform', Object.fromEntries(changes));
  }
}
