import { addListener, callListeners } from '../../platform/listeners';
import { BasePlugin } from './base_plugin';

type Handler = (args: unknown) => void;

/** The host's uploader, which brings files to the server by itself. */
class QivPlugin extends BasePlugin {
  readonly #stateHandlers: Handler[] = [];
  readonly #sessionHandlers: Handler[] = [];

  constructor() {
    super('jux_qiv_plugin');
    this.setMethodCallHandler((event, args) => {
      if (event === 'onUploadStateChange') this.#tell(this.#stateHandlers, args);
      if (event === 'onUploadSessionStateChange') this.#tell(this.#sessionHandlers, args);
    });
  }

  setupConfig(config: Record<string, unknown>) {
    return this.invokeMethod('setupConfig', config);
  }

  createUpload(request: Record<string, unknown>) {
    return this.invokeMethod('createUpload', request);
  }

  handleUpload(request: Record<string, unknown>) {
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
  onUploadStateChange(handler: Handler) {
    return addListener(this.#stateHandlers, handler);
  }

  onUploadSessionStateChange(handler: Handler) {
    return addListener(this.#sessionHandlers, handler);
  }

  /** The newest handler hears first. */
  #tell(handlers: Handler[], args: unknown) {
    callListeners(handlers.toReversed(), args);
  }
}

export const JuxQivPlugin = new QivPlugin();
