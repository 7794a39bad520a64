import type { HttpRequest } from './http_request';

export interface HttpResponse {
  status: number;
  statusText: string;
  headers: Headers;
  data: unknown;
  request: HttpRequest;
}
