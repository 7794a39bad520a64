/*
 * Renders a scene from the real stylesheet, with one property name made unknown so that the
 * browser drops those declarations, and checks by hit testing that the fallback rules hide it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import css from './scene.module.css?inline';

test('a browser without "content-visibility" hides a scene too, with all that is set visible in it', async () => {
  // Takes the first class name that is directly followed by an attribute selector.
  const [, scene] = css.match(/\.([\w-]+)\[/) ?? [];
  const getScene = (isOffstage: boolean) => (
    <>
      <style>{css.replaceAll('content-visibility', 'unknown')}</style>
      <div className={scene} data-offstage={isOffstage || undefined}>
        <p style={{ visibility: 'visible' }}>Moments</p>
      </div>
    </>
  );
  const { rerender } = await render(getScene(false));
  const text = page.getByText('Moments').element();
  // Measured while the scene shows, so both hit tests probe the same point.
  const { x, y } = text.getBoundingClientRect();
  expect(document.elementFromPoint(x + 5, y + 5)).toBe(text);
  await rerender(getScene(true));
  expect(document.elementFromPoint(x + 5, y + 5)).not.toBe(text);
});
