/*
 * Draws a picture on an offscreen canvas, stores it as a JPEG in the temporary folder and returns
 * a MediaItem for that file.
 */
import { MediaItem } from '../moments/media/media_item';
import { files } from '../platform/files';
import { folders } from '../platform/folders';
import { MediaType } from '../platform/host_api/gallery_channel';

interface PhotoOptions {
  /** Tells its file apart. */
  readonly name: string;
  /**
   * Size of the canvas in pixels, passed on unchanged to the item.
   */
  readonly width: number;
  readonly height: number;
  readonly draw: (context: OffscreenCanvasRenderingContext2D) => void;
}

/** Makes a photo that isn't in the phone's gallery. */
export async function drawPhoto({ name, width, height, draw }: PhotoOptions) {
  // The path depends on the name alone, so two photos need different names.
  const path = `${folders.temporary}/${name}.jpg`;
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('Nothing can be drawn');
  draw(context);
  // Awaited, so the file is written before the caller gets an item that points to it.
  await files.write(path, await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 }));
  return MediaItem.of({ path, width, height, mediaType: MediaType.photo });
}
