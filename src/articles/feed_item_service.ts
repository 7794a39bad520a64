/*
 * Fetches one article by its id and builds a `BaseItem` from the inner `data` of the answer. It
 * throws where the status is not 200 or the item is missing.
 */
import { BaseItem } from '../feed/base_item';
import { HttpClient } from '../platform/http/http_client';
import { setting } from '../platform/setting';

/**
 * Made by the first request and then shared, so that importing this reads no setting.
 */
let client: HttpClient | undefined;

/** Articles, from the host that keeps them. */
export const FeedItemService = {
  async getFeedItem(id: string) {
    // Browsers leave these out of a path, however they are written.
    if (id === '.' || id === '..') throw new Error(`No article has the id ${id}`);
    client ??= new HttpClient({
      baseUrl: setting('VITE_ARTICLES_URL'),
      connectTimeout: 5000,
      receiveTimeout: 5000,
    });
    // An id like `a/b` becomes `a%2Fb` and stays one segment of the path.
    const path = `/api/v1/strema/item/${encodeURIComponent(id)}`;
    const { status, data } = await client.request('GET', path);
    if (status !== 200) throw new Error(`StatusCode error: ${status}`);
    if (!data) throw new Error('Status Error: Code null');
    const { data: item } = data as { data?: unknown };
    if (!item) throw new Error('The answer has no item');
    return BaseItem.fromJson(item);
  },
};
