import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { CustomTabIndicator } from './custom_tab_indicator';

test.each([60, 151])('the line lies in the middle of a tab %i pixels wide', async (width) => {
  const { container } = await render(
    <div style={{ position: 'fixed', top: 0, left: 0, width, height: 144 }}>
      <CustomTabIndicator color="red" width={4} top={136} />
    </div>,
  );
  const line = container.querySelector('span')?.getBoundingClientRect();
  expect(line).toMatchObject({ top: 140, bottom: 144, left: width / 2 - 6, right: width / 2 + 6 });
});
