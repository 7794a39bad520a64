import type { ReactNode } from 'react';
import type { MessageCenterBaseItem } from './message_center_base_item';

type QuitAction = (notice: MessageCenterBaseItem, isActionUsed: boolean) => void;

/** A notice with the banner that shows it above a family's timeline. */
export abstract class MessageCenterWidget {
  #quitAction: QuitAction | undefined;

  constructor(readonly baseItem: MessageCenterBaseItem) {}

  /** Whether what it tells of has gone. */
  get isOver() {
    return false;
  }

  /** Hears when the user has used the banner's action or closed it. Only the latest listener does. */
  addQuitActionListener(quitAction: QuitAction) {
    this.#quitAction = quitAction;
  }

  protected quit(isActionUsed: boolean) {
    this.#quitAction?.(this.baseItem, isActionUsed);
  }

  abstract build(): ReactNode;
}
