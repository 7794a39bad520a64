import { ChannelError } from '../../platform/channels/channel_error';
import { MethodChannel } from '../../platform/channels/method_channel';
import {
  AppStatusEvent,
  type BaseEvent,
  RenderEvent,
  RouterEvent,
  UserInputEvent,
} from '../monitor/base_event';
import { BaseRecorder } from '../monitor/base_recorder';
import type { PageInfoData } from '../monitor/page_info_data';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { ContentfulValidator } from './contentful_validator';
import { CoverCalculate, isCovered } from './cover_calculate';
import { getTopPage } from './page_node';
import { type PageMoments, PageTimeData } from './page_time_data';
import type { RenderNode } from './render_node';
import { TimeShare } from './time_share';

/** How far a page has got. */
type PageRecord = Partial<PageMoments> & Pick<PageMoments, 'start' | 'appStart'>;

const channel = new MethodChannel('high_available');

/**
 * Follows a page from its opening until it covers the screen, or until the user doesn't wait for
 * that any longer.
 */
export class TimeRecorder extends BaseRecorder {
  #page: PageInfoData | undefined;
  #record: PageRecord | undefined;
  /** The page that the running frame shows. */
  #drawn: PageRecord | undefined;
  /** What was last looked at. It shows the same until the page changes. */
  #root: RenderNode | undefined;
  /** More often than this, the looks themselves would keep the page from getting ready. */
  readonly #looks = new TimeShare(10);

  subscribedEventList() {
    return [RenderEvent, RouterEvent, AppStatusEvent, UserInputEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof UserInputEvent) {
      // An impatient tap on a page that isn't there yet leaves its time to be told.
      const isShown = this.#record?.firstFrame !== undefined;
      if (event.event.type === 'pointerdown' && isShown) this.stopRecord();
    } else if (event instanceof AppStatusEvent) {
      if (event.eventType === 'disappear') this.stopRecord();
    } else if (event instanceof RouterEvent) {
      if (event.eventType === 'pop') this.stopRecord();
      if (event.eventType === 'push') this.startRecord(event.pageInfoData);
    } else if (event instanceof RenderEvent) {
      if (event.eventType === 'beginFrame') this.#drawn = this.#record;
      // One that has opened since isn't in that frame.
      else if (this.#drawn === this.#record) this.record(event.renderObject);
    }
  }

  startRecord(page?: PageInfoData) {
    const now = Date.now();
    const record = { start: now, appStart: now };
    this.#page = page;
    this.#record = record;
    this.#root = undefined;
    this.#looks.reset();
    void getStartTimeFromNative(record);
  }

  /** Notes the end of a frame. */
  record(root?: RenderNode) {
    const record = this.#record;
    // Until its code is loaded, the page on top has no frame of its own.
    if (!record || document.querySelector(':not([inert]) > [data-loading]')) return;
    record.interactive = Date.now();
    record.firstFrame ??= record.interactive;
    if (!root || root === this.#root) return;
    this.#root = root;
    this.#looks.run(() => this.#look(getTopPage(root)));
  }

  /** Looks how much the last frame has shown of the page. */
  #look(page: RenderNode) {
    const record = this.#record;
    if (!record) return;
    if (!record.firstContentful && ContentfulValidator.isValid(page)) {
      record.firstContentful = record.interactive;
    }
    if (isCovered(CoverCalculate.calculateCoverage(page))) this.stopRecord({ isCover: true });
  }

  stopRecord({ isCover = false } = {}) {
    const record = this.#record;
    if (!record) return;
    if (!isCover) {
      this.#finish(record);
      return;
    }
    // What covers the screen is there for the user only with the next frame.
    setTimeout(() => {
      if (record !== this.#record) return;
      record.interactive = Date.now();
      this.#finish(record);
    }, 16);
  }

  #finish(record: PageRecord) {
    this.#record = undefined;
    const { firstFrame, interactive } = record;
    // Nobody has seen the page.
    if (firstFrame === undefined || interactive === undefined) return;
    const moments = { firstContentful: interactive, ...record, firstFrame, interactive };
    performanceDataCenter.push(new PageTimeData(moments, this.#page));
  }
}

/** The host may know of an earlier start: it has opened the page, or the app. */
async function getStartTimeFromNative(record: PageRecord) {
  try {
    const time = Number(await channel.invokeMethod('getStartTime'));
    if (Number.isInteger(time) && time > 0) record.start = Math.min(record.start, time);
  } catch (error) {
    const isUnknown = error instanceof ChannelError && error.code === ChannelError.notImplemented;
    if (!isUnknown) throw error;
  }
}
