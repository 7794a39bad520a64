import type { ReactNode } from 'react';

/** A page container of the host. It opens with a page named "/", whatever that shows. */
export interface Container {
  readonly id: string;
  readonly name: string;
}

/** How a view comes in, in the terms of web animations. It leaves the same way back. */
export interface Transition {
  readonly keyframes: Keyframe[];
  readonly duration: number;
  readonly easing?: string;
}

export interface RouteSettings<Result = unknown> {
  /** The whole path of a page, with its query. Dialogs and sheets have no name. */
  readonly name?: string;
  /**
   * Builds the view once, later if its code is still to be loaded. The React context of the opener
   * doesn't reach it: it gets what it needs here.
   */
  view(route: Route<Result>): ReactNode;
  /** False leaves what lies below visible. */
  readonly isOpaque?: boolean;
  /** Lies between a dialog and what is below. A tap on it is the back key, or nothing. */
  readonly barrier?: { readonly color: string; readonly isDismissible: boolean };
  /** With its barrier it makes way for others of this kind that open above it. */
  readonly makesWay?: boolean;
  readonly transition?: Transition;
}

/** Tells whether the user may leave now. One that leads out of the app does so only if it may. */
export type BackGuard = (mayExit: boolean) => boolean | Promise<boolean>;

/**
 * A route that has left the stack can still be seen: leaving on its own way out, or gone but not yet
 * hidden by the one that comes in above it.
 */
export type RoutePhase = 'open' | 'leaving' | 'gone';

let lastId = 0;

/** A page, dialog or sheet, and the handle for whoever has opened it. */
export class Route<Result = unknown> {
  readonly id = ++lastId;
  /** Asked by the back key, the newest first. */
  readonly guards: BackGuard[] = [];
  /** What the route was closed with. Completes as soon as it has left the stack. */
  readonly result: Promise<Result | undefined>;
  phase: RoutePhase = 'open';
  /** Whether its way in has ended. */
  hasEntered = false;
  #complete: (result: unknown) => void = () => {};

  constructor(
    readonly settings: RouteSettings<Result>,
    readonly container: Container,
    private readonly closeRoute: (route: Route, result: unknown) => void,
  ) {
    this.result = new Promise((resolve) => {
      this.#complete = resolve as (result: unknown) => void;
    });
  }

  get name() {
    return this.settings.name;
  }

  get isOpaque() {
    return this.settings.isOpaque ?? true;
  }

  get isOpen() {
    return this.phase === 'open';
  }

  /** Closes this route and no other, wherever it lies. Once it is closed, nothing happens. */
  close(result?: Result) {
    this.closeRoute(this, result);
  }

  /** For the navigator, which has taken the route off the stack. */
  leave(phase: 'leaving' | 'gone', result?: Result) {
    this.phase = phase;
    this.#complete(result);
  }
}
