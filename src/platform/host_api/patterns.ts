/**
 * An answer that may take its time, as when the user has to do something first. The app calls such a
 * method with {"callbackId", "data"}, where the data are what stands in the method's brackets, and
 * the call itself is answered with null. The real answer is a call of the host's own on the same
 * channel: "onInvokeCallback" with {"callbackId", "data"}.
 */
export interface Later<Answer> {
  readonly later: Answer;
}

/** A channel on which the host tells of events, from "listen" until "cancel". */
export interface Events<Event> {
  toHost: { listen(): void; cancel(): void };
  toApp: { event(event: Event): void; error(error: unknown): void };
}
