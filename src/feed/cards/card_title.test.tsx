import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CardTitle } from './card_title';

test('the dots say where a menu has its place', async () => {
  const onMenuClick = vi.fn();
  await render(
    // The menu button ends at the right edge, and the dots lie in its middle.
    <div style={{ position: 'fixed', top: 88, left: 0, width: 252 }}>
      <CardTitle userName="妈妈" retryStatus="备份失败" onMenuClick={onMenuClick} />
    </div>,
  );
  expect(document.body).toHaveTextContent('妈妈粉丝关注备份失败');
  await screen.getByRole('button', { name: '更多' }).click();
  expect(onMenuClick.mock.calls).toEqual([[{ x: 130, y: 70 }]]);
});
