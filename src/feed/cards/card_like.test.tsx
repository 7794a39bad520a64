import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { MediaInfo } from '../base_item';
import { CardLike } from './card_like';

test.each([
  [[], 0, ' 点了赞'],
  [['妈妈'], 0, '妈妈 点了赞'],
  [['妈妈', undefined, '爸爸', '奶奶', ''], 2, '妈妈爸爸奶奶 点了赞'],
])('the likes of %j', async (names, separations, text) => {
  const likers = names.map((name, id) => MediaInfo.of({ id: String(id), name }));
  const { container } = await render(<CardLike likers={likers} />);
  expect(container.textContent).toBe(text);
  expect(container.querySelectorAll('[role="img"]')).toHaveLength(separations);
});
