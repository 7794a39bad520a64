/*
 * Applies a route event to the page stack, then calls the observers of the event's exact class in
 * the order they subscribed. An observer that asks the page center therefore sees the stack as it
 * is after the change.
 */
import { type BaseEvent, RouterEvent } from './base_event';
import { pageInfoCenter } from './page_info_center';
import { Receivers } from './receivers';

export type EventType = abstract new (...args: never[]) => BaseEvent;

/** Receives the events of the classes that it lists. */
export interface TimingObserver {
  subscribedEventList(): readonly EventType[];
  onReceivedEvent(event: BaseEvent): void;
}

/** Hands each event to those who want it, once the page stack has followed. */
export class PerformanceEventCenter {
  readonly #observers = new Receivers<TimingObserver>();

  subscribe(observer: TimingObserver, types: readonly EventType[]) {
    this.#observers.add(observer, types);
  }

  dispatchEvent(event: BaseEvent) {
    const followed = event instanceof RouterEvent ? followRoute(event) : event;
    for (const observer of this.#observers.get(followed)) observer.onReceivedEvent(followed);
  }
}

/** Changes the page stack, and gives the event that tells of it. */
function followRoute(event: RouterEvent) {
  const { eventType, pageInfoData, oldPageInfoData, navigatorInfoData } = event;
  switch (eventType) {
    case 'push':
      // Counted before the push, so that the page itself is left out: with two pages open, the
      // third gets 2.
      if (pageInfoData) pageInfoData.pageCount = pageInfoCenter.getCurPageCount();
      pageInfoCenter.pushPageInfo(pageInfoData);
      return event;
    case 'pop':
      // The page is known only once it is off the stack, so a new event carries it to the
      // observers. It is undefined if the top container is empty or there is none.
      return new RouterEvent('pop', { pageInfoData: pageInfoCenter.popPageInfo() });
    case 'remove':
      if (pageInfoData) pageInfoCenter.removePageInfo(pageInfoData);
      return event;
    case 'replace':
      if (pageInfoData && oldPageInfoData) {
        pageInfoCenter.replacePageInfo(pageInfoData, oldPageInfoData);
      }
      return event;
    case 'pushNavigator':
      pageInfoCenter.pushPageNavigator(navigatorInfoData);
      return event;
    case 'popNavigator':
      // Without an id the center drops the top container.
      pageInfoCenter.popPageNavigator(navigatorInfoData?.uniqueId);
      return event;
  }
}

export const performanceEventCenter = new PerformanceEventCenter();
