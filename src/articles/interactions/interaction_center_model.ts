import { ChangeNotifier } from '../../platform/change_notifier';
import { JUXLogger } from '../../shell/utils/jux_logger';
import { type Interaction, interact } from './interact';

/** An author who is followed, or a content. */
export type SubscribeType = 'user' | 'content';

/**
 * What the user has liked, disliked and followed since the app was started, by the ids of the targets.
 * Each change shows once the gateway has taken it, and completes with whether it has.
 */
class InteractionCenterModel {
  readonly changes = new ChangeNotifier<void>();
  readonly #likes = new Map<string, boolean>();
  readonly #hates = new Map<string, boolean>();
  readonly #subscriptions = {
    user: new Map<string, boolean>(),
    content: new Map<string, boolean>(),
  };

  isLike(targetId: string) {
    return this.#likes.get(targetId);
  }

  like(targetId: string) {
    return this.#change('like', this.#likes, targetId, true);
  }

  unlike(targetId: string) {
    return this.#change('unlike', this.#likes, targetId, false);
  }

  isHate(targetId: string) {
    return this.#hates.get(targetId);
  }

  hate(targetId: string) {
    return this.#change('dislike', this.#hates, targetId, true);
  }

  unhate(targetId: string) {
    return this.#change('undislike', this.#hates, targetId, false);
  }

  isSubscribe(type: SubscribeType, targetId: string) {
    return this.#subscriptions[type].get(targetId);
  }

  async subscribe(type: SubscribeType, targetId: string) {
    const interaction = type === 'user' ? 'follow' : 'subscribe';
    const isDone = await this.#change(interaction, this.#subscriptions[type], targetId, true);
    JUXLogger.get().info(`subscribe ${isDone} + id : ${targetId}`);
    return isDone;
  }

  unsubscribe(type: SubscribeType, targetId: string) {
    const interaction = type === 'user' ? 'unfollow' : 'unsubscribe';
    return this.#change(interaction, this.#subscriptions[type], targetId, false);
  }

  async #change(
    interaction: Interaction,
    states: Map<string, boolean>,
    targetId: string,
    state: boolean,
  ) {
    const isDone = await interact(interaction, targetId);
    if (isDone) {
      states.set(targetId, state);
      this.changes.notify();
    }
    return isDone;
  }
}

export const interactionCenter = new InteractionCenterModel();
