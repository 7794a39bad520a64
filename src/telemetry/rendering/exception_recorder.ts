import { afterFrame } from '../../platform/after_frame';
import { ErrorBoundary } from '../../toolkit/navigator/error_boundary';
import {
  type BaseEvent,
  ExceptionEvent,
  type ExceptionType,
  RenderEvent,
} from '../monitor/base_event';
import { BaseRecorder } from '../monitor/base_recorder';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { ContentfulValidator } from './contentful_validator';
import { ExceptionUploadData } from './exception_upload_data';
import { getTopPage } from './page_node';
import type { RenderNode } from './render_node';

/** Records what has gone wrong: errors that nobody has caught, and views that have failed. */
export class ExceptionRecorder extends BaseRecorder {
  #root: RenderNode | undefined;

  constructor() {
    super();
    ErrorBoundary.failures.subscribe((error) => this.#handleFailedView(error));
  }

  subscribedEventList() {
    return [ExceptionEvent, RenderEvent];
  }

  onReceivedEvent(event: BaseEvent) {
    if (event instanceof ExceptionEvent) {
      const { error, stackTrace, type } = event;
      performanceDataCenter.push(new ExceptionUploadData(error, stackTrace, type));
    } else if (event instanceof RenderEvent) {
      this.#root = event.renderObject ?? this.#root;
    }
  }

  /**
   * The error counts by itself, as a failed view, and once more as an event: React's root hands it on
   * to whoever takes the errors that nobody has caught.
   */
  async #handleFailedView(error: unknown) {
    const stackTrace = error instanceof Error ? error.stack : undefined;
    const push = (type: ExceptionType) =>
      performanceDataCenter.push(new ExceptionUploadData(error, stackTrace, type));
    // The browser's own exceptions are those that an app can recover from.
    push(error instanceof DOMException ? 'Exception' : 'Error');
    push('ErrorWidget');
    await afterFrame();
    if (this.#root && !ContentfulValidator.isValid(getTopPage(this.#root))) push('BlankPage');
  }
}
