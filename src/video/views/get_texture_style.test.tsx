/*
 * Lays out a 1920 by 1080 picture in a 360 by 640 box in a real browser and measures it there, as
 * the style's container units become pixels only in layout.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import type { VideoTextureFit } from '../video_source';
import { getTextureStyle } from './get_texture_style';

const wide = { width: 1920, height: 1080 };
const middle = { x: 0, y: 0 };

// Each place is left, top, width and height. Factor -0.5 covers the box: 640 high makes 640 * 16 /
// 9 = 1137.8 wide, and centred that starts at (360 - 1137.8) / 2 = -388.9.
test.each<[VideoTextureFit | undefined, number[]]>([
  [undefined, [0, 218.75, 360, 202.5]],
  [{ alignment: { x: 0, y: -1 }, aspectRatio: -1, sizeFactor: -0.5 }, [-388.9, 0, 1137.8, 640]],
  [{ alignment: { x: 1, y: 1 }, aspectRatio: 1, sizeFactor: 0.5 }, [180, 460, 180, 180]],
  [{ alignment: middle, aspectRatio: -1, sizeFactor: -1 }, [0, 218.75, 360, 202.5]],
  [{ alignment: middle, aspectRatio: 0.5, sizeFactor: -1.5 }, [0, -40, 360, 720]],
  [{ alignment: middle, aspectRatio: 0.5, sizeFactor: -2.5 }, [20, 0, 320, 640]],
])('with the fit %j a picture lies at %j', async (fit, place) => {
  const { container } = await render(
    <div style={{ position: 'relative', width: 360, height: 640, containerType: 'size' }}>
      <i style={getTextureStyle(wide, fit)} />
    </div>,
  );
  const box = container.querySelector('div')?.getBoundingClientRect() ?? new DOMRect();
  const { x, y, width, height } =
    container.querySelector('i')?.getBoundingClientRect() ?? new DOMRect();
  const found = [x - box.x, y - box.y, width, height];
  // With 0 digits a value may be off by less than half a pixel.
  for (const [index, value] of found.entries()) expect(value).toBeCloseTo(place[index] ?? 0, 0);
});
