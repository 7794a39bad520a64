import { memo, type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useExposeChecker } from '../../telemetry/exposure/expose_checker';
import { ExposeItem } from '../../telemetry/exposure/expose_item';
import { TapArea } from '../../ui/extend_listview/tap_area';
import type { BaseItem } from '../base_item';
import { ConfigManger } from '../config_manger';
import { AppearAction, ClickAction, DisAppearAction } from '../store/feed_actions';
import styles from './base_card.module.css';
import { type AppearChangeType, CardEvent } from './card_controller';
import { useFeedList } from './feed_list_context';

type AppearChange = (type: AppearChangeType, isRepeat?: boolean) => void;

interface BaseCardProps {
  item: BaseItem;
  buildContent: () => ReactNode;
  /** Whether the content has to be built again for the new item. */
  shoulRebuild: (old: BaseItem, item: BaseItem) => boolean;
  appear?: AppearChange;
  disappear?: AppearChange;
  /** For a tap on none of the content's own controls. Without it the item's page opens. */
  onTap?: () => void;
}

/** What every card of a list does, whatever it shows. */
export function BaseCard({ item, buildContent, shoulRebuild, onTap, ...told }: BaseCardProps) {
  const { list, scroller } = useFeedList();
  const { store, cardController } = list;
  const checker = useExposeChecker();
  const card = useRef<HTMLDivElement>(null);
  const id = item.id ?? '';

  const appear: AppearChange = (type, isRepeat) => {
    store.dispatch(new AppearAction(item));
    told.appear?.(type, isRepeat);
  };
  const disappear: AppearChange = (type, isRepeat) => {
    store.dispatch(new DisAppearAction(id));
    told.disappear?.(type, isRepeat);
  };
  // The checker keeps the callbacks that it gets first.
  const latest = useRef({ appear, disappear });
  useLayoutEffect(() => {
    latest.current = { appear, disappear };
  });

  const follow = useEffectEvent((code: number, type: AppearChangeType) => {
    const isRepeat = checker?.checkRepeat(id);
    if (code === CardEvent.appear && isInSight(card.current, scroller)) appear(type, isRepeat);
    if (code === CardEvent.disappear) disappear(type, isRepeat);
  });
  useEffect(
    () => cardController.subscribe(({ code, data }) => follow(code, data.type as AppearChangeType)),
    [cardController],
  );
  const dispose = useEffectEvent(() => told.disappear?.('Dispose'));
  useEffect(() => () => dispose(), []);

  const tap = () => {
    store.dispatch(new ClickAction(item));
    if (onTap) onTap();
    else ConfigManger.bizApi?.openUrl(item);
  };

  return (
    <ExposeItem
      id={id}
      data={item}
      onAppear={({ isRepeat }) => latest.current.appear('Scrolling', isRepeat)}
      onDisappear={({ isRepeat }) => latest.current.disappear('Scrolling', isRepeat)}
    >
      <div ref={card} className={styles.card}>
        <TapArea onTap={tap}>
          <Content item={item} buildContent={buildContent} shoulRebuild={shoulRebuild} />
        </TapArea>
      </div>
    </ExposeItem>
  );
}

const Content = memo(
  ({ buildContent }: Pick<BaseCardProps, 'item' | 'buildContent' | 'shoulRebuild'>) =>
    buildContent(),
  (shown, { item, shoulRebuild }) => item === shown.item || !shoulRebuild(shown.item, item),
);

/** Whether more than half of a card is in sight, or all that there is room for. */
function isInSight(card: Element | null, scroller: Element | null) {
  if (!card || !scroller) return false;
  const { top, left, height } = card.getBoundingClientRect();
  const area = scroller.getBoundingClientRect();
  const middle = top + height / 2;
  // A page beside the one that is shown lies out of sight.
  if (left < 0 || left >= innerWidth) return false;
  return top < area.top ? middle > area.top : middle < area.bottom;
}
