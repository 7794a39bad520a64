import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { GridImage } from './grid_image';

const three = { columnCount: 3, maxRowCount: 3, expand: false };

test.each([
  [1, three, 111, 111, '1/1!'],
  [2, three, 227, 111, '1/2 2/2!'],
  [3, three, 343, 111, '1/3 2/3 3/3!'],
  [4, three, 227, 224, '1/2 2/2 3/2 4/2!'],
  [5, three, 343, 224, '1/3 2/3 3/3 4/3 5/3!'],
  // The tenth is the last, and can't be seen.
  [10, three, 343, 337, '1/3 2/3 3/3 4/3 5/3 6/3 7/3 8/3 9/3'],
  [10, { ...three, expand: true }, 343, 450, '1/3 2/3 3/3 4/3 5/3 6/3 7/3 8/3 9/3 10/3!'],
  // Four of 111 pixels have no room on the screen.
  [2, { ...three, crossAxisCount: 4 }, 375, 90, '1/4 2/4!'],
  [0, three, undefined, undefined, ''],
])('%i items, %j', async (itemCount, layout, width, height, cells) => {
  const { container } = await render(
    <GridImage
      {...layout}
      itemCount={itemCount}
      itemWidth="111px"
      mainAxisSpacing={2}
      crossAxisSpacing={5}
      itemBuilder={(index, columns, isLast) => `${index + 1}/${columns}${isLast ? '!' : ''}`}
    />,
  );
  const grid = container.firstElementChild as HTMLElement | null;
  expect([grid?.offsetWidth, grid?.offsetHeight]).toEqual([width, height]);
  expect([...(grid?.children ?? [])].map((cell) => cell.textContent).join(' ')).toBe(cells);
});
