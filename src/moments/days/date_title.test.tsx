import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { lifecycle } from '../../platform/lifecycle';
import { DateTitle } from './date_title';

function comeBack() {
  lifecycle.change('paused');
  lifecycle.change('resumed');
}

test('a day gets its next name at midnight, or when the user comes back after it', async () => {
  const time = +new Date(2026, 4, 3, 23, 59);
  vi.useFakeTimers({ now: time, toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  comeBack();
  const { container } = await render(<DateTitle time={time} />);
  expect(container).toHaveTextContent('今天');
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(container).toHaveTextContent('昨天'));
  vi.setSystemTime(new Date(2026, 4, 5, 8));
  comeBack();
  await vi.waitFor(() => expect(container).toHaveTextContent('前天'));
  vi.useRealTimers();
});
