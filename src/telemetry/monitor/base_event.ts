import type { RenderNode } from '../rendering/render_node';
import type { NavigatorInfoData, PageInfoData } from './page_info_data';

/** Something that has happened in the app. Recorders ask for the classes of events they want. */
export abstract class BaseEvent {
  readonly time = new Date();
}

export type RouterEventType =
  'push' | 'pop' | 'remove' | 'replace' | 'pushNavigator' | 'popNavigator';

interface RouterEventInfo {
  readonly pageInfoData?: PageInfoData;
  /** The page that made way, with "replace". */
  readonly oldPageInfoData?: PageInfoData;
  /** The container that has opened or closed. */
  readonly navigatorInfoData?: NavigatorInfoData;
}

/** Pages and their containers come and go. */
export class RouterEvent extends BaseEvent {
  readonly pageInfoData;
  readonly oldPageInfoData;
  readonly navigatorInfoData;

  constructor(
    readonly eventType: RouterEventType,
    { pageInfoData, oldPageInfoData, navigatorInfoData }: RouterEventInfo = {},
  ) {
    super();
    this.pageInfoData = pageInfoData;
    this.oldPageInfoData = oldPageInfoData;
    this.navigatorInfoData = navigatorInfoData;
  }
}

/** The app comes to the foreground or leaves it. */
export class AppStatusEvent extends BaseEvent {
  constructor(readonly eventType: 'appear' | 'disappear') {
    super();
  }
}

/** What has gone wrong: an error, a failure to recover from, a view that failed, an empty page. */
export type ExceptionType = 'Error' | 'Exception' | 'ErrorWidget' | 'BlankPage';

interface ExceptionInfo {
  readonly error: unknown;
  readonly stackTrace?: string;
  readonly type: ExceptionType;
}

export class ExceptionEvent extends BaseEvent {
  readonly error;
  readonly stackTrace;
  readonly type;

  constructor({ error, stackTrace, type }: ExceptionInfo) {
    super();
    this.error = error;
    this.stackTrace = stackTrace;
    this.type = type;
  }
}

export class UserInputEvent extends BaseEvent {
  constructor(readonly event: PointerEvent) {
    super();
  }
}

export class RenderEvent extends BaseEvent {
  constructor(
    readonly eventType: 'beginFrame' | 'endFrame',
    /** The root of all that is shown, at the end of a frame. */
    readonly renderObject?: RenderNode,
    /** When the frame began, on the clock of `performance.now()`. */
    readonly startTime = performance.now(),
  ) {
    super();
  }
}
