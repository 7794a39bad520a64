import { device } from '../../platform/device';
import { HttpClient } from '../../platform/http/http_client';
import type { EncryptAdapter, MediaService } from './media_service';
import { type ProtoFields, ProtoReader, writeProto } from './proto_message';

/** For each request one of them is called, once. */
interface VpsCallbacks {
  callbackSuccess(code: number, url: string): void;
  callbackFail(code: number, message?: string): void;
}

type Answer = { readonly url: string } | { readonly code: number; readonly message?: string };

const headerLength = 16;

/** Finds the address of a video that only its media id is known of. */
export class VpsController {
  /** Goes ahead of each request. The mark of those without an app id stays for all after them. */
  static readonly header = new Uint8Array(headerLength).fill(31, 2, 3);

  isRequesting = false;

  constructor(
    private readonly keloId: string,
    private readonly service: MediaService,
    private readonly callbacks: VpsCallbacks,
  ) {}

  get baseUrl() {
    const { isTest, testUrl, releaseUrl, appIdJoin, appId } = this.service;
    if (isTest) return testUrl;
    return appId ? releaseUrl + appIdJoin + appId : releaseUrl;
  }

  /** Does nothing while it still waits for an answer. */
  async sendFlvRequest() {
    if (this.isRequesting) return;
    const { encryptAdapter } = this.service;
    if (!encryptAdapter) return this.callbacks.callbackFail(-1, 'need encrypt method');
    this.isRequesting = true;
    const answer = await this.#ask(encryptAdapter).catch((error): Answer => {
      console.info(`The media id leads nowhere: ${error}`);
      return { code: -1, message: '' };
    });
    this.isRequesting = false;
    if ('url' in answer) this.callbacks.callbackSuccess(0, answer.url);
    else this.callbacks.callbackFail(answer.code, answer.message);
  }

  async #ask(encryptAdapter: EncryptAdapter): Promise<Answer> {
    const { header } = VpsController;
    if (!this.service.appId) header[3] = 2;
    const request = await encryptAdapter.encBytes(writeProto(this.#getRequest()));
    const client = new HttpClient({
      baseUrl: this.baseUrl,
      headers: { 'X-Version': '2.0' },
      connectTimeout: 10_000,
      receiveTimeout: 10_000,
    });
    const { status, data } = await client.request('POST', '', {
      data: new Uint8Array([...header, ...(request ?? [])]),
      responseType: 'bytes',
    });
    const bytes = data as Uint8Array;
    if (status !== 200 || bytes.length === 0) return { code: status, message: '' };
    return readAnswer(await encryptAdapter.decBytes(bytes.subarray(headerLength)));
  }

  #getRequest(): ProtoFields {
    const { pageHost, appId = '' } = this.service;
    return [
      [1, `http://${pageHost}/video/v_${this.keloId}.html`],
      [2, 'high'],
      [3, getPackInfo()],
      [4, mobileInfo],
      [16, this.keloId],
      [25, getAuthInfo(appId)],
    ];
  }
}

/** What the service would like to know of app and phone. It learns only the system. */
const getPackInfo = (): ProtoFields => [
  [1, ''],
  [2, device.isIos ? 'ios' : 'android'],
  ...[3, 4, 5, 8, 10, 11, 14, 18].map((number) => [number, ''] as const),
];

const mobileInfo: ProtoFields = [
  [1, ''],
  [2, ''],
  [3, 0],
  [4, 0],
  [9, ''],
  [10, ''],
];

/** The app's id, no scene, and leave to see what has not been checked yet. */
const getAuthInfo = (appId: string): ProtoFields => [
  [1, appId],
  [2, ''],
  [3, 1],
];

function readAnswer(bytes: Uint8Array): Answer {
  const answer = new ProtoReader(bytes);
  const code = answer.getNumber(1);
  if (code === undefined) throw new Error('The answer has no code');
  if (code !== 0) return { code };
  const fragments = answer.getMessages(6).flatMap((video) => video.getMessages(2));
  const urls = fragments.flatMap((fragment) => fragment.getTexts(2));
  for (const url of urls) console.info(`FragmentInfo: ${url}`);
  const [url] = urls;
  if (url === undefined) throw new Error('The answer has no address');
  return { url };
}
