/*
 * Drives a FeedListState through loads and refreshes that an interceptor answers, and checks the
 * footer after each. What counts holds decides how the requests end, so it is set before they go
 * out.
 */
import { expect, test } from 'vitest';
import { FetchNewAction, LoadMoreAction } from '../store/feed_actions';
import { FeedListState } from './feed_list_state';

test('the end of a list tells how the last load of older cards went, whatever a refresh does', async () => {
  /** How many items come, by the direction that is asked for. Without a number the answer fails. */
  let counts: Record<string, number | undefined> = { down: 3, up: 0 };
  const list = new FeedListState(
    { id: 'list' },
    {
      path: '/test',
      interceptorsWrapper: {
        response(response) {
          const count = counts[String(response.request.query.method)];
          if (count === undefined) throw new Error('No answer');
          response.data = { items: Array.from({ length: count }, (_, id) => ({ id: `${id}` })) };
        },
      },
    },
  );
  const { store, refreshController } = list;
  const close = list.open(undefined);
  const settle = () => expect.poll(() => store.state.loadingState).not.toBe('loading');
  const refresh = () => store.dispatch(new FetchNewAction());
  const load = () => {
    // On an error the list turns a 'loading' footer into 'failed' and keeps any other status, so
    // this has to be set before the action goes out.
    refreshController.changeFooter('loading');
    store.dispatch(new LoadMoreAction());
  };
  await settle();

  load();
  await settle();
  expect(refreshController.footerStatus).toBe('noMore');
  counts = {};
  refresh();
  await settle();
  expect(refreshController.footerStatus).toBe('noMore');

  counts = { up: 1 };
  load();
  refresh();
  // settle() could stop once the load is done. That one gets its item, and only the refresh, which
  // has no count, fails.
  await expect.poll(() => store.state.loadingState).toBe('error');
  expect(refreshController.footerStatus).toBe('idle');

  counts = {};
  load();
  await settle();
  refresh();
  await settle();
  expect(refreshController.footerStatus).toBe('failed');
  close();
});
