import { ChangeNotifier } from '../../platform/change_notifier';

export type LoadingStatus = 'Init' | 'Loading' | 'Success' | 'Empty' | 'Error';

/** Tells a `LoadingContainer` how the loading of its content goes. */
export class LoadingController extends ChangeNotifier<void> {
  #status: LoadingStatus;

  /** With `initLoading` the content is being loaded from the start. */
  constructor({ initLoading = false } = {}) {
    super();
    this.#status = initLoading ? 'Loading' : 'Init';
  }

  get status() {
    return this.#status;
  }

  readonly loading = () => this.#change('Loading');
  readonly success = () => this.#change('Success');
  readonly empty = () => this.#change('Empty');
  readonly error = () => this.#change('Error');

  #change(status: LoadingStatus) {
    this.#status = status;
    this.notify();
  }
}
