import { ChannelError } from './channels/channel_error';
import { MethodChannel } from './channels/method_channel';
import type { SystemBarsLook } from './host_api/phone_channel';
import { lifecycle } from './lifecycle';

/** The bars that the phone draws over the app. It hears only of what changes. */
class SystemBars {
  readonly #channel = new MethodChannel('host');
  #style: SystemBarsLook['style'] | undefined;
  #visible: SystemBarsLook['visible'] | undefined;

  constructor() {
    // Other apps have their own.
    lifecycle.subscribe((state) => {
      if (state !== 'paused') return;
      this.#style = undefined;
      this.#visible = undefined;
    });
  }

  /** What the app has set last, if it has since it is in the foreground. */
  get style() {
    return this.#style;
  }

  setStyle(style: SystemBarsLook['style']) {
    if (style === this.#style) return;
    this.#style = style;
    this.#tell({ style });
  }

  /** Shows these bars and hides the others. */
  setVisible(visible: SystemBarsLook['visible']) {
    if (String(visible) === String(this.#visible)) return;
    this.#visible = visible;
    this.#tell({ visible });
  }

  async #tell(change: Partial<SystemBarsLook>) {
    try {
      await this.#channel.invokeMethod('systemBars', change);
    } catch (error) {
      const isUnknown = error instanceof ChannelError && error.code === ChannelError.notImplemented;
      if (!isUnknown) throw error;
    }
  }
}

export const systemBars = new SystemBars();
