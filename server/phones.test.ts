import { IncomingMessage, ServerResponse } from 'node:http';
import { Socket } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Phones } from './phones';

/** Nobody reads it. */
const openStream = () => new ServerResponse(new IncomingMessage(new Socket()));

test('little waits for a phone that has stopped reading', () => {
  const phones = new Phones();
  const stream = openStream();
  phones.connect({ uid: '1', ticket: 'a', stream }, []);
  for (let i = 0; i < 20; i++) phones.tell(['1'], 'news', { text: 'x'.repeat(200_000) });
  expect(stream.destroyed).toBe(true);
  expect(stream.writableLength).toBeLessThan(2_000_000);
});

test('an account hears on fifty phones, those that came last', () => {
  const phones = new Phones();
  const streams = Array.from({ length: 51 }, openStream);
  for (const stream of streams) phones.connect({ uid: '1', ticket: 'a', stream }, []);
  expect(streams.findIndex(({ destroyed }) => !destroyed)).toBe(1);
});

test('a phone that has stopped reading can log out', async () => {
  vi.useFakeTimers({ toFake: ['setInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const stream = openStream();
  const failed = vi.fn();
  stream.on('error', failed);
  const phones = new Phones();
  phones.connect({ uid: '1', ticket: 'a', stream }, []);
  phones.disconnect('a');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(failed).not.toHaveBeenCalled();
});
