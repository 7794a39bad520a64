/*
 * Shows one feed list for each entry of a table of configs, with made-up answers instead of a
 * server's. An interceptor replaces the data of the response, so a load gives sixty items unless
 * it asks for older ones. Each list makes its own card controller, and the card builder it
 * registers answers only for that controller, which keeps the lists on the page apart.
 */
import { type ReactElement, useEffect, useState } from 'react';
import type { BaseItem } from '../feed/base_item';
import { BaseCard } from '../feed/list/base_card';
import { CardController } from '../feed/list/card_controller';
import { CardFactory } from '../feed/list/card_factory';
import { FeedListWrapper } from '../feed/list/feed_list_wrapper';
import type { AnyListConfig, HeaderbuilderDelegate } from '../feed/list/list_config';
import type { RequestConfig } from '../feed/request_config';
import { ListTopLoading } from '../timeline/list/list_top_loading';
import styles from './feed_list_samples.module.css';
import { Sample, Samples } from './sample';

/**
 * It has 37 characters, and an item takes the first (index * 7) % 37 of them: item 0 is empty,
 * item 5 has 35, item 6 falls back to 5.
 */
const words = '今天第一次自己走了三步，从沙发走到奶奶怀里。大家都在鼓掌，宝贝也跟着拍手。';

/** Cards of all heights. */
const items = Array.from({ length: 60 }, (_, index) => ({
  id: `sample ${index}`,
  content: words.slice(0, (index * 7) % words.length),
}));

/** They come in place of an answer, and none after them. */
const requestConfig: RequestConfig = {
  path: '/app.html',
  interceptorsWrapper: {
    response(response) {
      // The request for older items is the one whose method is 'up'; the empty answer keeps the
      // same sixty ids from being sent again.
      const isOlder = response.request.query.method === 'up';
      response.data = { items: isOlder ? [] : items };
    },
  },
};

const delegate: HeaderbuilderDelegate = {
  header: <p className={styles.header}>列表上方</p>,
  createlinkBar: (ref) => <ListTopLoading ref={ref} />,
  createLinkPositionConfig: () => ({ left: 0, top: 12, right: 0 }),
  createBackground: () => <div className={styles.background} />,
  createBackgroundPositionConfig: () => ({ left: 0, top: -100, right: 0 }),
};

const isFirstOfFive = (index: number) => index % 5 === 0;

const configs: Record<string, AnyListConfig> = {
  ListConfig: {
    id: 'sample list',
    separatorBuilder: () => <div className={styles.separator} />,
  },
  gridList: { id: 'sample grid', type: 'gridList' },
  waterfallsFlowList: { id: 'sample waterfall', type: 'waterfallsFlowList' },
  SliverListConfig: { id: 'sample sliver', headerbuilderDelegate: delegate },
  StickyHeaderSliverListConfig: {
    id: 'sample groups',
    headerbuilderDelegate: delegate,
    stickyHeaderSize: { height: 40 },
    // Gives false for the rows between: index 10 opens group 10 / 5 + 1 = 3, index 11 opens none.
    stickyHeaderBuilder: (index) =>
      isFirstOfFive(index) && <h3 className={styles.group}>第{index / 5 + 1}组</h3>,
  },
  PageConfig: { id: 'sample pages', scrollDirection: 'vertical' },
};

/** The kinds of lists. That of days is the timeline's. */
export function FeedListSamples() {
  return (
    <Samples title="动态列表">
      {Object.entries(configs).map(([name, config]) => (
        <Sample key={name} name={name} height={320}>
          <ListSample config={config} />
        </Sample>
      ))}
    </Samples>
  );
}

function ListSample({ config }: { config: AnyListConfig }) {
  const [cardController] = useState(() => new CardController());
  // Made once, so that a new render hands over the same object; the copy leaves the config in the
  // table without a controller.
  const [listConfig] = useState(() => ({ ...config, cardController }));
  // The arrow returns what the registration returns, which React takes as the cleanup. For the
  // controller of another list the builder gives undefined and makes no card.
  useEffect(
    () =>
      CardFactory.registCardBuiler2((item, _type, index, _previous, _next, controller) =>
        controller === cardController ? makeCard(item, index) : undefined,
      ),
    [cardController],
  );
  return <FeedListWrapper listConfig={listConfig} requestConfig={requestConfig} />;
}

function makeCard(item: BaseItem, index: number): ReactElement {
  return (
    <BaseCard
      item={item}
      shoulRebuild={() => true}
      onTap={() => {}}
      buildContent={() => (
        <p className={styles.card} style={{ background: `hsl(${index * 23} 70% 90%)` }}>
          {index + 1} {item.content}
        </p>
      )}
    />
  );
}
