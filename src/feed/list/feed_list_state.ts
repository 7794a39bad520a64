import { lifecycle } from '../../platform/lifecycle';
import { callListeners } from '../../platform/listeners';
import { RefreshController } from '../../toolkit/pull_to_refresh/refresh_controller';
import { LoadingController } from '../../ui/page_states/loading_controller';
import type { RequestConfig } from '../request_config';
import { createFeedStore } from '../store/create_feed_store';
import {
  CloseAction,
  InitDataAction,
  InitRequestConfigAction,
  PauseReadTimeAction,
  RestartReadTimeAction,
} from '../store/feed_actions';
import { CardController } from './card_controller';
import type { FeedCommand, FeedController } from './feed_controller';
import type { ListConfig } from './list_config';

/** How long the end of a list says that there is no more, where more may come. */
const noMoreTime = 5000;

/** A list as long as it is on the screen: its store, and what follows the store. */
export class FeedListState {
  readonly store = createFeedStore();
  readonly loadingController = new LoadingController({ initLoading: true });
  readonly refreshController = new RefreshController();
  readonly cardController: CardController;
  readonly #config: ListConfig;
  readonly #requestConfig: RequestConfig;
  /** Commands that came before the list had read its cache. */
  readonly #waiting: FeedCommand[] = [];
  #isLoading = false;

  constructor(config: ListConfig, requestConfig: RequestConfig) {
    this.#config = config;
    this.#requestConfig = requestConfig;
    this.cardController = config.cardController ?? new CardController();
  }

  /** Gives the function that closes the list. */
  open(controller: FeedController | undefined) {
    const { id, localCacheCount, refreshCompletedCallback } = this.#config;
    const { store } = this;
    store.subscribe(() => this.#follow());
    store.dispatch(
      new InitRequestConfigAction(
        this.#requestConfig,
        id,
        localCacheCount,
        refreshCompletedCallback,
      ),
    );
    store.dispatch(new InitDataAction());
    const endings = [
      controller?.attach((command) => this.run(command)),
      lifecycle.subscribe((state) => {
        if (state === 'resumed') {
          this.cardController.appear('AppLifecycleState');
          store.dispatch(new RestartReadTimeAction());
        } else if (state !== 'detached') {
          this.cardController.disappear('AppLifecycleState');
          store.dispatch(new PauseReadTimeAction());
        }
      }),
    ];
    return () => {
      for (const end of endings) end?.();
      // What waits is still done, for the cache.
      this.run(() => store.dispatch(new CloseAction()));
    };
  }

  run(command: FeedCommand) {
    if (this.store.state.isReady) command(this);
    else this.#waiting.push(command);
  }

  #follow() {
    if (this.store.state.isReady) callListeners(this.#waiting.splice(0), this);
    this.#cover();
    const wasLoading = this.#isLoading;
    this.#isLoading = this.store.state.loadingState === 'loading';
    if (wasLoading && !this.#isLoading) this.#endRequest();
  }

  #cover() {
    const { items, initState } = this.store.state;
    if (items.length || initState === 'loaded') this.loadingController.success();
    else if (initState === 'error') this.loadingController.error();
    else if (initState === 'empty') this.loadingController.empty();
    else this.loadingController.loading();
  }

  /** Tells the pull control how a request has ended. */
  #endRequest() {
    const { loadingState, nextFetch } = this.store.state;
    const { refreshController } = this;
    const { footerStatus } = refreshController;
    // A pull also waits for the fetch that follows.
    if (!nextFetch) refreshController.refreshCompleted();
    if (loadingState === 'noMore' && footerStatus !== 'idle') {
      refreshController.loadNoData();
      if (this.#config.resetOnLoadNoData) setTimeout(() => this.#allowMore(), noMoreTime);
    } else if (loadingState === 'error') {
      // The list is the old one, and so is what its end says.
      refreshController.changeFooter(footerStatus === 'loading' ? 'failed' : footerStatus);
    } else refreshController.loadComplete();
  }

  #allowMore() {
    if (this.refreshController.footerStatus === 'noMore') this.refreshController.loadComplete();
  }
}
