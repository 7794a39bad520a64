import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { ThumbUpWidget } from './thumb_up_widget';

test('the thumb pops for a new like, and not for one that was there', async () => {
  const { container, rerender } = await render(<ThumbUpWidget selected />);
  const look = () => [
    container.querySelector('img')?.src.split('/').pop(),
    container.getAnimations({ subtree: true }).length > 0,
  ];
  expect(look()).toEqual(['icon_thumbup_enable.svg', false]);
  await rerender(<ThumbUpWidget selected={false} />);
  expect(look()).toEqual(['icon_like_new.svg', false]);
  await rerender(<ThumbUpWidget selected />);
  expect(look()).toEqual(['icon_thumbup_enable.svg', true]);
  await rerender(<ThumbUpWidget selected={false} />);
  expect(look()).toEqual(['icon_like_new.svg', false]);
});
