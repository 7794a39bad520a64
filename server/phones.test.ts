import { IncomingMessage, ServerResponse } from 'node:http';
import { Socket } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Phones } from './phones';

test('a phone that has stopped reading can log out', async () => {
  vi.useFakeTimers({ toFake: ['setInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const stream = new ServerResponse(new IncomingMessage(new Socket()));
  const failed = vi.fn();
  stream.on('error', failed);
  const phones = new Phones();
  phones.connect({ uid: '1', ticket: 'a', stream }, []);
  phones.disconnect('a');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(failed).not.toHaveBeenCalled();
});
