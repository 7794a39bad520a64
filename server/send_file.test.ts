import { expect, test } from 'vitest';
import { sendFile } from './send_file';

test('a picture that nobody waits for any more is not opened', async () => {
  const request = { url: '?width=5', headers: {}, signal: AbortSignal.abort() };
  const files = { getPath: () => 'missing' };
  const file = { type: 'image/png', size: 9 };
  const viewer = { uid: '7' };
  const answer = sendFile(request as never, {} as never, files as never, file as never, viewer);
  expect(await answer).toBeUndefined();
});
