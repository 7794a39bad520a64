import { type HttpAnswer, httpAnswers } from '../../platform/http/http_answers';
import { BaseUploadData } from './base_data';
import { BaseRecorder } from './base_recorder';
import { performanceDataCenter } from './performance_data_center';

/** An answer of a server. */
export class RequestUploadData extends BaseUploadData {
  readonly uri: URL;
  readonly method: string;
  readonly message: string;
  readonly status: number;
  /** From sending the request until the answer's head, in milliseconds. */
  readonly spent: number;
  /** Those of the answer. */
  readonly requestHeaders: Headers;

  constructor({ url, method, status, statusText, headers, spent }: HttpAnswer) {
    super();
    this.uri = url;
    this.method = method;
    this.message = `status ${status}${statusText && `: ${statusText}`}`;
    this.status = status;
    this.spent = Math.trunc(spent);
    this.requestHeaders = headers;
  }
}

/** Times the requests of all clients. It hears of them from the clients, not by events. */
export class RequestRecorder extends BaseRecorder {
  constructor() {
    super();
    httpAnswers.subscribe((answer) => performanceDataCenter.push(new RequestUploadData(answer)));
  }

  subscribedEventList() {
    return [];
  }

  onReceivedEvent() {}
}
