/** Keeps the screen on as long as somebody needs it. Each user has a name. */
class WakeLock {
  readonly #users = new Set<string>();
  #lock: Promise<WakeLockSentinel | undefined> | undefined;

  constructor() {
    // The browser takes the lock from a hidden page.
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden) this.#update();
    });
  }

  enable(user: string) {
    this.#users.add(user);
    if (this.#users.size === 1) this.#update();
  }

  disable(user: string) {
    if (this.#users.delete(user) && this.#users.size === 0) this.#update();
  }

  #update() {
    void this.#lock?.then((lock) => lock?.release());
    // A phone that is low on power refuses. Then its screen may sleep.
    const ask = () => navigator.wakeLock.request().catch(() => undefined);
    this.#lock = this.#users.size > 0 ? ask() : undefined;
  }
}

export const wakeLock = new WakeLock();
