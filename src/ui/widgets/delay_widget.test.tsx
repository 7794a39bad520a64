import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { DelayWidget } from './delay_widget';

test('the content shows up once the delay is over', async () => {
  vi.useFakeTimers();
  const { container } = await render(<DelayWidget delay={1000}>loading</DelayWidget>);
  await vi.advanceTimersByTimeAsync(999);
  expect(container).toBeEmptyDOMElement();
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  await expect.element(container).toHaveTextContent('loading');
});
