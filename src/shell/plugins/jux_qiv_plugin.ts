import type {
  UploadBatch,
  UploadCommand,
  UploadConfiguration,
  UploadReport,
} from '../../platform/host_api/upload_channel';
import { addListener, callListeners } from '../../platform/listeners';
import { BasePlugin } from './base_plugin';

type StateHandler = (report: UploadReport) => void;
type SessionHandler = (report: object) => void;

/** The host's uploader, which brings files to the server by itself. */
class QivPlugin extends BasePlugin<'jux_qiv_plugin'> {
  readonly #stateHandlers: StateHandler[] = [];
  readonly #sessionHandlers: SessionHandler[] = [];

  constructor() {
    super('jux_qiv_plugin');
    // The newest handler hears first.
    this.setMethodCallHandler((event, report) => {
      if (event === 'onUploadStateChange') {
        callListeners(this.#stateHandlers.toReversed(), report);
      } else if (event === 'onUploadSessionStateChange') {
        callListeners(this.#sessionHandlers.toReversed(), report);
      }
    });
  }

  setupConfig(config: UploadConfiguration) {
    return this.invokeMethod('setupConfig', config);
  }

  createUpload(request: UploadBatch) {
    return this.invokeMethod('createUpload', request);
  }

  handleUpload(request: UploadCommand) {
    return this.invokeMethod('handleUpload', request);
  }

  deleteUpload(request: { record_ids: readonly string[] }) {
    return this.invokeMethod('deleteUpload', request);
  }

  /** How many files go out at a time. Only an iPhone knows this call. */
  async setupRealTimeConifg(config: { maxCount: number }) {
    await this.invokeMethod('setupRealTimeConifg', config);
  }

  /** Hears each change of a record until the returned function is called. */
  onUploadStateChange(handler: StateHandler) {
    return addListener(this.#stateHandlers, handler);
  }

  onUploadSessionStateChange(handler: SessionHandler) {
    return addListener(this.#sessionHandlers, handler);
  }
}

export const JuxQivPlugin = new QivPlugin();
