/*
 * Renders a probe that shows the theme twice, as text from the hook and as computed style from the
 * CSS variables, so that a test can compare the two. The cases cover the choice between light and
 * dark, the defaults outside of a theme, the feed's prefixed variables and when views render
 * again. The defaults need no setup: importing the theme module writes them to the document's root
 * element.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { JUXTheme } from './jux_theme';
import { MergedTeskTheme, TeskTheme, useTeskTheme } from './tesk_theme';
import type { TeskThemeData } from './tesk_theme_data';

function Probe({ onRender }: { onRender?: () => void }) {
  const { background, opacity } = useTeskTheme();
  onRender?.();
  return (
    <p style={{ color: 'var(--background)', font: '700 var(--size24)' }}>
      {background} {opacity}
    </p>
  );
}

test.each<[string, Partial<Parameters<typeof TeskTheme>[0]>, string, string]>([
  ['light unless asked otherwise', {}, '#ffffff 1', 'rgb(255, 255, 255)'],
  ['dark', { brightness: 'dark' }, '#000000 0.5', 'rgb(0, 0, 0)'],
  ['light with changes', { light: { background: '#ffeeee' } }, '#ffeeee 1', 'rgb(255, 238, 238)'],
  [
    'dark, whatever the light one has',
    { brightness: 'dark', light: { opacity: 0 } },
    '#000000 0.5',
    'rgb(0, 0, 0)',
  ],
])('the theme is %s, by its values and as CSS variables', async (_, props, values, color) => {
  const { container } = await render(
    <TeskTheme {...props}>
      <Probe />
    </TeskTheme>,
  );
  expect(container).toHaveTextContent(values);
  expect(container.querySelector('p')).toHaveStyle({ color });
});

test('outside of a theme the light one holds, and texts follow the text scale', async () => {
  const root = document.documentElement;
  root.style.setProperty('--text-scale', '1.5');
  const { container } = await render(<Probe />);
  expect(container).toHaveTextContent('#ffffff 1');
  // The variable multiplies the size by the scale, 24px * 1.5 = 36px, and the line height follows
  // as a multiple of that, 36px * 1.3 = 46.8px.
  expect(container.querySelector('p')).toHaveStyle({
    color: 'rgb(255, 255, 255)',
    fontSize: '36px',
    fontWeight: '700',
    lineHeight: '46.8px',
  });
  // The root element outlives the test, so a scale left there would also enlarge the texts of
  // later ones.
  root.style.removeProperty('--text-scale');
});

test('the theme of the feed holds beside the one of the app', async () => {
  const { container } = await render(
    <TeskTheme>
      <p style={{ color: 'var(--jux-emphasis80)', background: 'var(--emphasis80)' }}>
        {JUXTheme.blue}
      </p>
    </TeskTheme>,
  );
  expect(container.querySelector('p')).toHaveStyle({
    color: 'rgb(51, 51, 51)',
    backgroundColor: 'rgb(43, 43, 53)',
  });
  expect(container).toHaveTextContent('#2196f3');
});

test('a theme stays as it was chosen, and views render only for another one', async () => {
  let renders = 0;
  // One and the same element goes into each drawing, so React skips it unless the context gives
  // another value. That makes the count tell of theme changes alone.
  const probe = <Probe onRender={() => renders++} />;
  const draw = (brightness: 'light' | 'dark', data: Partial<TeskThemeData>) => (
    <TeskTheme brightness={brightness}>
      <MergedTeskTheme data={data}>{probe}</MergedTeskTheme>
    </TeskTheme>
  );
  const { container, rerender } = await render(draw('light', { opacity: 1.7 }));
  // Nothing changes here: the brightness was fixed at the first rendering, the undefined
  // background is dropped, and the earlier opacity of 1.7 had already been cut to 1.
  await rerender(draw('dark', { opacity: 1, background: undefined }));
  expect(container).toHaveTextContent('#ffffff 1');
  expect(renders).toBe(1);

  // This is cut to 0, which differs from 1, so the probe renders a second time.
  await rerender(draw('light', { opacity: -0.2 }));
  expect(container).toHaveTextContent('#ffffff 0');
  expect(renders).toBe(2);
});
