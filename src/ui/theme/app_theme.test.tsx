/*
 * Checks both ways in which the article theme reaches a view: by the hook, with or without an
 * `AppTheme` around it, and by CSS variables, which need the `AppTheme`.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { AppTheme, lightAppTheme, useAppTheme } from './app_theme';

function Author() {
  const { imageOpacity, themeColor } = useAppTheme();
  return (
    <p style={{ color: 'var(--article-themeColor)' }}>
      {themeColor} {imageOpacity}
    </p>
  );
}

test('articles have a theme of their own, by its values and as CSS variables', async () => {
  const { container, rerender } = await render(<Author />);
  expect(container).toHaveTextContent('#2696ff 1');
  await rerender(
    <AppTheme data={{ ...lightAppTheme, imageOpacity: 0.5 }}>
      <Author />
    </AppTheme>,
  );
  expect(container).toHaveTextContent('#2696ff 0.5');
  // In decimal, #2696ff is 38 (0x26), 150 (0x96) and 255 (0xff).
  expect(container.querySelector('p')).toHaveStyle({ color: 'rgb(38, 150, 255)' });
});
