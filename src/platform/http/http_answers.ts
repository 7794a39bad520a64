import { ChangeNotifier } from '../change_notifier';

/** The head of an answer, whatever its status. */
export interface HttpAnswer {
  /** What was asked. */
  readonly url: URL;
  readonly method: string;
  readonly status: number;
  /** Empty where the server gives none. */
  readonly statusText: string;
  readonly headers: Headers;
  /** The time since the request was sent, in milliseconds. */
  readonly spent: number;
}

/** Tells of each answer to any client as soon as its head has come, before the client knows. */
export const httpAnswers = new ChangeNotifier<HttpAnswer>();
