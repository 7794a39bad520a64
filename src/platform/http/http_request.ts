/** One request on its way: interceptors may change whatever they like before it is sent. */
export interface HttpRequest {
  method: string;
  baseUrl: string;
  /** Joined to the base address with nothing between. */
  path: string;
  /** Parameters without a value are left out. */
  query: Record<string, unknown>;
  headers: Headers;
  /** Marks for the interceptors, never sent. */
  extra: Record<string, unknown>;
  /** Texts, bytes and forms go out as they are, maps and lists as JSON. */
  data?: unknown;
  /** The longest wait for the answer's head, in milliseconds. Large bodies get more time. */
  connectTimeout: number;
  /** The longest pause in the answer's body, in milliseconds. */
  receiveTimeout: number;
  /** "bytes" leaves the body as it is; else JSON is decoded and the rest is text. */
  responseType?: 'bytes';
  /** A header that marks answers whose body is encrypted. That stays text, for whoever can read it. */
  encryptionHeader?: string;
  /** Gives the request up. */
  signal?: AbortSignal;
}
