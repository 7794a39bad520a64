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

/**
 * Times the requests of all clients, and those of the pictures that could not be loaded. It hears of
 * them from the clients and the browser, not by events.
 */
export class RequestRecorder extends BaseRecorder {
  constructor() {
    super();
    httpAnswers.subscribe((answer) => performanceDataCenter.push(new RequestUploadData(answer)));
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) recordPicture(entry as PerformanceResourceTiming);
    }).observe({ type: 'resource' });
  }

  subscribedEventList() {
    return [];
  }

  onReceivedEvent() {}
}

/** What loads pictures without a client: images, those within drawings, and styles. */
const initiators = ['img', 'image', 'css'];

/** Records a picture that the server has refused. Of those of other origins nothing is told. */
function recordPicture(entry: PerformanceResourceTiming) {
  const status = getStatus(entry);
  if (status < 400 || !initiators.includes(entry.initiatorType)) return;
  const answer = {
    url: new URL(entry.name),
    method: 'GET',
    status,
    statusText: '',
    headers: new Headers(),
    spent: entry.responseStart - entry.startTime,
  };
  performanceDataCenter.push(new RequestUploadData(answer));
}

/** Gives 0 when nobody tells it. On iOS only the app's own server does, for stored files. */
function getStatus({ responseStatus, serverTiming }: PerformanceResourceTiming) {
  const told = serverTiming.find(({ name }) => name === 'status');
  return responseStatus ?? Number(told?.description ?? 0);
}
