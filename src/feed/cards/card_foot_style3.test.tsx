import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CardFootStyle3 } from './card_foot_style3';

const like = {
  package: 'feed_cards',
  iconPath: 'assets/icon_like_new.svg',
  selectedIconPath: 'assets/icon_thumbup_enable.svg',
  selected: true,
  rightText: '赞',
};
const comment = { ...like, iconPath: 'assets/icon_chat_new.svg', selectedIconPath: '' };

test('equal buttons, of which only one with a selected look keeps its icon when selected', async () => {
  const callback = vi.fn();
  const { container } = await render(
    <div style={{ width: 300 }}>
      <CardFootStyle3
        infos={[
          like,
          { ...comment, selected: false, rightText: '评论', callback },
          { ...comment, rightText: '收藏到相册' },
        ]}
      />
    </div>,
  );
  const buttons = [...container.querySelectorAll('button')];
  expect(
    buttons.map((button) => [
      button.offsetWidth,
      button.querySelector('img')?.src.split('/').pop(),
      getComputedStyle(button.lastElementChild ?? button).color === 'rgb(255, 105, 79)',
    ]),
  ).toEqual([
    [100, 'icon_thumbup_enable.svg', true],
    [100, 'icon_chat_new.svg', false],
    [100, undefined, true],
  ]);
  await screen.getByRole('button', { name: '评论' }).click();
  expect(callback).toHaveBeenCalledOnce();
});

test('however often one taps, it likes, and only a later tap takes that back', async () => {
  const time = vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1000);
  const callback = vi.fn();
  const create = (selected: boolean) => (
    <CardFootStyle3 infos={[{ ...like, selected, callback }]} />
  );
  const { rerender } = await render(create(false));
  const button = screen.getByRole('button', { name: '赞' });
  await button.click();
  await rerender(create(true));
  for (const next of [1250, 1500]) {
    time.mockReturnValue(next);
    await button.click();
  }
  expect(callback).toHaveBeenCalledOnce();
  time.mockReturnValue(2000);
  await button.click();
  expect(callback).toHaveBeenCalledTimes(2);
});
