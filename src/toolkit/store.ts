import { ChangeNotifier } from '../platform/change_notifier';

type ActionClass<Action> = abstract new (...args: never[]) => Action;

export type Reducer<State> = (state: State, action: object) => State;

/** Sees an action before the reducers do, and hands it on with `next`, later, changed or never. */
export type Middleware<State> = (
  store: Store<State>,
  action: object,
  next: (action: object) => void,
) => void;

/** The state of one page, list or player. It changes only by actions: instances of classes. */
export class Store<State> extends ChangeNotifier<void> {
  #state: State;

  constructor(
    state: State,
    readonly reducers: readonly Reducer<State>[],
    readonly middleware: readonly Middleware<State>[] = [],
  ) {
    super();
    this.#state = state;
  }

  get state() {
    return this.#state;
  }

  dispatch(action: object) {
    this.#handOn(action, 0);
  }

  #handOn(action: object, step: number) {
    const middleware = this.middleware[step];
    if (middleware) {
      middleware(this, action, (next) => this.#handOn(next, step + 1));
      return;
    }
    const state = this.reducers.reduce((state, reducer) => reducer(state, action), this.#state);
    if (state === this.#state) return;
    this.#state = state;
    this.notify();
  }
}

/** A reducer for the actions of one class. */
export function reduce<State, Action extends object>(
  type: ActionClass<Action>,
  reducer: (state: State, action: Action) => State,
): Reducer<State> {
  return (state, action) => (action instanceof type ? reducer(state, action) : state);
}

/** Middleware for the actions of one class; the others pass. */
export function intercept<State, Action extends object>(
  type: ActionClass<Action>,
  middleware: (store: Store<State>, action: Action, next: (action: object) => void) => void,
): Middleware<State> {
  return (store, action, next) =>
    action instanceof type ? middleware(store, action, next) : next(action);
}
