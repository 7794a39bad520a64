import type { CSSProperties } from 'react';
import type { VideoTextureFit } from '../video_source';

const whole: VideoTextureFit = { alignment: { x: 0, y: 0 }, aspectRatio: -1, sizeFactor: 1 };

/** Where a picture of that size lies in the box around it, which is a size container. */
export function getTextureStyle(
  size = { width: 1, height: 1 },
  { alignment, aspectRatio, sizeFactor }: VideoTextureFit = whole,
): CSSProperties {
  const ratio = aspectRatio < 0 ? size.width / size.height : aspectRatio;
  // Each in two ways, as the picture is as wide as the box or as high.
  const width = getSide('100cqw', `${100 * ratio}cqh`, sizeFactor);
  const height = getSide(`${100 / ratio}cqw`, '100cqh', sizeFactor);
  return {
    position: 'absolute',
    left: `calc((100cqw - ${width}) * ${(1 + alignment.x) / 2})`,
    top: `calc((100cqh - ${height}) * ${(1 + alignment.y) / 2})`,
    width,
    height,
  };
}

function getSide(asWide: string, asHigh: string, factor: number) {
  if (factor < 0 && factor > -1) return `max(${asWide}, ${asHigh})`;
  if (factor < -1 && factor > -2) return asWide;
  if (factor < -2 && factor > -3) return asHigh;
  return `calc(${factor < 0 ? 1 : factor} * min(${asWide}, ${asHigh}))`;
}
