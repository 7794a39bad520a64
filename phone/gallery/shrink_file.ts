/*
 * Turns a photo or video into one JPEG no larger than asked. The size comes from what is known of
 * the media, and the file only gives the pixels. A photo that can't be decoded makes the call
 * fail, whereas a video without a readable frame still gives a grey picture.
 */
import { BlobSource, CanvasSink, Input, MP4, QTFF, WEBM } from 'mediabunny';
import { MediaType } from '../../src/platform/host_api/gallery_channel';
import { decodePhoto } from './decode_photo';
import { fitInto, type GalleryMedia } from './gallery_media';

/** A picture of a file from outside as JPEG, for a video of its beginning. */
export async function shrinkFile(media: GalleryMedia, file: File, longestSide: number) {
  const { width, height } = fitInto(media, longestSide);
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The browser gives no canvas to draw on');
  if (media.mediaType === MediaType.photo) {
    context.drawImage(await decodePhoto(file), 0, 0, width, height);
  } else {
    // Painted first, so that it remains when no frame can be had.
    context.fillStyle = 'grey';
    context.fillRect(0, 0, width, height);
    // The browser can't decode every video, such as HEVC.
    const frame = await readFrame(file).catch(() => undefined);
    if (frame) context.drawImage(frame, 0, 0, width, height);
  }
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

async function readFrame(file: File) {
  // `using` frees the input when the function is left, also after a failure.
  using input = new Input({ source: new BlobSource(file), formats: [MP4, QTFF, WEBM] });
  const track = await input.getPrimaryVideoTrack();
  // Asks for the first timestamp of the track, not for 0, because a track may begin later. Without
  // a video track nothing is given back.
  const frame = track && (await new CanvasSink(track).getCanvas(await track.getFirstTimestamp()));
  return frame?.canvas;
}
