/*
 * Checks what `VpsController` sends and how it sorts the answers into its two callbacks. Each test
 * prepares a mocked fetch, makes a controller with `create`, and then looks at the callbacks or at
 * the bytes sent. The header is static and changes for good with the first request that has no app
 * id, so the order of the tests matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { MediaService } from './media_service';
import { type ProtoFields, writeProto } from './proto_message';
import { VpsController } from './vps_controller';

/**
 * XOR with 255 undoes itself, so one function serves both directions, and the tests can also read
 * a request with it.
 */
const flip = async (bytes: Uint8Array) => bytes.map((byte) => byte ^ 255);

const service: MediaService = {
  encryptAdapter: { encBytes: flip, decBytes: flip },
  releaseUrl: 'https://media.example.org/find',
  testUrl: 'https://test.example.org/find',
  appIdJoin: '?app=',
  pageHost: 'www.example.org',
};

const callbackSuccess = vi.fn();
const callbackFail = vi.fn();
const create = (changes: Partial<MediaService> = {}) =>
  new VpsController('7', { ...service, ...changes }, { callbackSuccess, callbackFail });

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  // Both callbacks are shared by all tests, so the calls of the test before have to be forgotten.
  callbackSuccess.mockClear();
  callbackFail.mockClear();
});

async function answer(fields: ProtoFields) {
  // Only the message is flipped: the controller drops the first 16 bytes before it decrypts.
  const body = new Uint8Array([...new Uint8Array(16), ...(await flip(writeProto(fields)))]);
  return vi.spyOn(window, 'fetch').mockResolvedValue(new Response(body));
}

function getRequest({ mock }: Awaited<ReturnType<typeof answer>>) {
  const [url, request] = mock.calls[0] ?? [];
  return { url: String(url), body: request?.body as Uint8Array };
}

/**
 * An address lies two levels deep: field 2 of a video holds a fragment, and field 2 of that holds
 * the text.
 */
const fragment = (url: string) => [2, [[2, url]]] as const;

test('a media id is asked for once, and leads to the first address', async () => {
  // The title takes 300 bytes in UTF-8, so its length needs two bytes, 172 and 2. The reader must
  // get past it to find the addresses.
  const fetch = await answer([
    [1, 0],
    [4, '标题'.repeat(50)],
    [6, [fragment('https://a.example.org/1.mp4'), fragment('https://a.example.org/2.mp4')]],
    [6, [fragment('https://b.example.org/1.mp4')]],
  ]);
  const controller = create({ appId: '12' });
  // The first call sets `isRequesting` before it waits for anything, so the second returns at
  // once.
  await Promise.all([controller.sendFlvRequest(), controller.sendFlvRequest()]);
  expect(callbackSuccess.mock.calls).toEqual([[0, 'https://a.example.org/1.mp4']]);
  expect(callbackFail).not.toHaveBeenCalled();
  expect(fetch).toHaveBeenCalledTimes(1);

  const { url, body } = getRequest(fetch);
  expect(url).toBe('https://media.example.org/find?app=12');
  // Byte 3 is still 0 here only because no request without an app id has gone out before this
  // test.
  expect([...body.subarray(0, 16)]).toEqual([0, 0, 31, ...new Uint8Array(13)]);
  const text = String.fromCharCode(...(await flip(body.subarray(16))));
  // Each key is the field number times 8 plus the kind: field 1 with a text gives 10, or \x0a, and
  // \x25 is the length of the 37 characters after it. Field 16 gives 130, which no longer fits
  // into 7 bits and becomes \x82\x01.
  expect(text).toBe(
    '\x0a\x25http://www.example.org/video/v_7.html\x12\x04high' +
      '\x1a\x1c\x0a\0\x12\x07android\x1a\0\x22\0\x2a\0\x42\0\x52\0\x5a\0\x72\0\x92\x01\0' +
      '\x22\x0c\x0a\0\x12\0\x18\0\x20\0\x4a\0\x52\0' +
      '\x82\x01\x017\xca\x01\x08\x0a\x0212\x12\0\x18\x01',
  );
});

test.each([
  ['its address alone', {}, 'https://media.example.org/find'],
  ['the test address', { isTest: true, appId: '12' }, 'https://test.example.org/find'],
])('%s is asked, with a mark if there is no app id', async (_, changes, expected) => {
  // This answer has no address and ends in a failure, but only the request counts here.
  const fetch = await answer([[1, 0]]);
  await create(changes).sendFlvRequest();
  const request = getRequest(fetch);
  expect(request.url).toBe(expected);
  // It stays for the requests after it.
  expect(request.body[3]).toBe(2);
});

// A refusal passes on its own code without a message, and a status such as 204 becomes the code
// itself. Whatever throws on the way ends as -1. In the last row one byte is left after the
// header, 0xf5, which flips to 0x0a: the key of a text whose length is missing.
test.each<[string, () => unknown, unknown[]]>([
  ['a refusal', () => answer([[1, 5]]), [5, undefined]],
  ['no address', () => answer([[1, 0]]), [-1, '']],
  ['no code', () => answer([[3, 'page']]), [-1, '']],
  ['nothing', () => respond(new Response(null, { status: 204 })), [204, '']],
  ['an error', () => respond(new Response('', { status: 500 })), [-1, '']],
  ['half a message', () => respond(new Response(new Uint8Array(17).fill(0xf5))), [-1, '']],
])('an answer with %s is a failure, after which it can ask again', async (_, prepare, expected) => {
  await prepare();
  const controller = create();
  await controller.sendFlvRequest();
  expect(callbackFail.mock.calls).toEqual([expected]);
  // If this stayed true, each later request would return without a callback.
  expect(controller.isRequesting).toBe(false);
});

test('without encryption nothing is sent', async () => {
  const fetch = vi.spyOn(window, 'fetch');
  // The explicit undefined overrides the adapter that the spread has copied from `service`.
  await create({ encryptAdapter: undefined }).sendFlvRequest();
  expect(callbackFail.mock.calls).toEqual([[-1, 'need encrypt method']]);
  expect(fetch).not.toHaveBeenCalled();
});

function respond(response: Response) {
  vi.spyOn(window, 'fetch').mockResolvedValue(response);
}
