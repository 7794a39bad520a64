import { BlobSource, CanvasSink, Input, MP4, QTFF, WEBM } from 'mediabunny';
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import { fitInto, type GalleryMedia } from './gallery_media';

/** A picture of a file from outside as JPEG, for a video of its beginning. */
export async function shrinkFile(media: GalleryMedia, file: File, longestSide: number) {
  const { width, height } = fitInto(media, longestSide);
  const canvas = new OffscreenCanvas(width, height);
  const picture =
    media.mediaType === MediaType.photo ? await createImageBitmap(file) : await readFrame(file);
  canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

async function readFrame(file: File) {
  using input = new Input({ source: new BlobSource(file), formats: [MP4, QTFF, WEBM] });
  const track = await input.getPrimaryVideoTrack();
  const frame = track && (await new CanvasSink(track).getCanvas(await track.getFirstTimestamp()));
  if (!frame) throw new Error(`"${file.name}" has no picture`);
  return frame.canvas;
}
