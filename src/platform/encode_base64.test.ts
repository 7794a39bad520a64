import { expect, test } from 'vitest';
import { encodeBase64 } from './encode_base64';

test('the bytes of a picture come back out of their text', async () => {
  const bytes = Uint8Array.from({ length: 40_000 }, (_, index) => index * 7);
  const answer = await fetch(`data:;base64,${encodeBase64(bytes)}`);
  expect(new Uint8Array(await answer.arrayBuffer())).toEqual(bytes);
});
