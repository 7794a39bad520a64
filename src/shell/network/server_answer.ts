import type { HttpResponse } from '../../platform/http/http_response';
import { isMap } from '../../toolkit/record';

/** The code of an answer of the album's server: 0 for success, -1 without an answer. */
export function getAnswerCode(answer: HttpResponse | undefined) {
  const code = getBody(answer).code;
  return typeof code === 'number' ? code : -1;
}

/** What a successful answer brings, nothing if the server has refused or not answered. */
export function getAnswerData(answer: HttpResponse | undefined) {
  return getAnswerCode(answer) === 0 ? (getBody(answer).data ?? undefined) : undefined;
}

function getBody(answer: HttpResponse | undefined): Record<string, unknown> {
  return isMap(answer?.data) ? answer.data : {};
}
