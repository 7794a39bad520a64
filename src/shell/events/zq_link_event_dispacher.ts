import { eventBus } from './event_bus';

/** What the link says that has opened the app. */
export type LinkPayload = Record<string, unknown>;

const linkEvent = 'ZQLINK_SEND_BIZ_PARAM';

/** Brings each link that opens the app to the one who takes its kind. */
class ZqLinkEventDispacher {
  readonly #callbacks = new Map<unknown, (payload: LinkPayload) => void>();

  register(bizType: string, callback: (payload: LinkPayload) => void) {
    this.#callbacks.set(bizType, callback);
  }

  unRegister(bizType: string) {
    this.#callbacks.delete(bizType);
  }

  /** From now on the host delivers its links. */
  init() {
    eventBus.on(linkEvent, (payload = {}) => {
      // Only the kind: whoever reads the code of an invitation could join the family.
      console.info(`ZqLinkEventDispacher Launch Event Received ${payload.biztype}`);
      this.#callbacks.get(payload.biztype)?.(payload);
    });
    eventBus.readyLaunchEvent();
  }

  dispose() {
    eventBus.off(linkEvent);
    this.#callbacks.clear();
  }
}

export const zqLinkEventDispacher = new ZqLinkEventDispacher();
