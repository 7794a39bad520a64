/*
 * Checks both icon tables against the files that are served, and the two ways in which an icon is
 * drawn: as an `img`, or as a mask over a colour.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { assetUrl } from '../asset_url';
import { JUXIcons } from './jux_icon';
import { TeskIcon, TeskIcons } from './tesk_icon';

test('every icon has its drawing', async () => {
  const items = [...Object.values(TeskIcons), ...Object.values(JUXIcons)];
  const responses = items.map((item) => fetch(assetUrl(item.asset, item.package)));
  for (const { headers, url } of await Promise.all(responses)) {
    // The type is checked because a server may answer an unknown path with a page. The address
    // goes along as the message, to tell which drawing is missing.
    expect(headers.get('Content-Type'), url).toBe('image/svg+xml');
  }
});

test('an icon is drawn in its own colours, or all in the one that it is given', async () => {
  const url = assetUrl(TeskIcons.settings.asset, TeskIcons.settings.package);
  const { container } = await render(<TeskIcon item={TeskIcons.settings} semanticsLabel="设置" />);
  const picture = container.querySelector('img');
  expect(picture).toHaveAttribute('src', url);
  expect(picture?.getBoundingClientRect()).toMatchObject({ width: 24, height: 24 });

  const tinted = await render(
    <TeskIcon item={TeskIcons.settings} width={16} height={20} color="rgb(0, 128, 0)" />,
  );
  // With a colour there is no `img`: the drawing is the mask of a span, and the colour is its
  // background.
  const icon = tinted.container.querySelector('span');
  if (!icon) throw new Error('The icon is missing');
  expect(icon.getBoundingClientRect()).toMatchObject({ width: 16, height: 20 });
  expect(getComputedStyle(icon).maskImage).toContain(url);
  expect(icon).toHaveStyle({ backgroundColor: 'rgb(0, 128, 0)' });
});
