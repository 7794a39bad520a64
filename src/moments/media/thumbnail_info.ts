import { number, record, text } from '../../toolkit/record';

/** A small picture of a media: of a video its cover. */
export class ThumbnailInfo extends record({
  thumbnail: text('thumbnail'), // path of a file, or an address
  width: number('width'),
  height: number('height'),
  format: text('format'),
}) {
  get ratio() {
    return getRatio(this) ?? 1;
  }
}

/** Width by height, if both are known. */
export function getRatio({ width = 0, height = 0 }: { width?: number; height?: number }) {
  return width > 0 && height > 0 ? width / height : undefined;
}
