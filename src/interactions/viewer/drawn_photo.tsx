import { useEffect, useEffectEvent, useRef } from 'react';
import { HostFile } from '../../platform/host_file';
import { loadImage } from '../../platform/load_image';
import { connectWorker } from '../../platform/worker_calls';
import { LatestRun } from '../../toolkit/latest_run';
import type { Size } from '../../toolkit/pan_zoom/pan_zoom';
import { drawToFit } from './draw_to_fit';
import type { PhotoProvider } from './gallery_config';
import { loadPhoto } from './load_photo';
import type { PhotoToDraw } from './photo_painter';
import styles from './viewer_page.module.css';

interface DrawnPhotoProps {
  label: string;
  provider: PhotoProvider;
  /** Hears when the server is asked for the photo, and of each piece that arrives. */
  onPiece: () => void;
  /** Hears whether the photo could be drawn. */
  onEnd: (isDrawn: boolean) => void;
}

const drawPhoto = connectWorker<PhotoToDraw, ImageBitmap>(
  () => new Worker(new URL('./photo_painter.ts', import.meta.url), { type: 'module' }),
);

/** On a canvas it would stand still. */
const isGif = (file: Blob | HostFile) =>
  file instanceof HostFile ? /\.gif$/i.test(file.path) : file.type === 'image/gif';

/** No other thread can read what a host serves. Most hosts make it small enough for this one. */
async function drawServed(file: HostFile, screen: Size, signal: AbortSignal) {
  const image = await loadImage(file, signal);
  const photo = drawToFit(image, screen);
  // Gives its memory back at once.
  image.src = '';
  return photo;
}

/**
 * A photo in the pixels of the screen. It lies on a canvas: what an `img` shows, the browser keeps in
 * memory long after it has gone.
 */
export function DrawnPhoto({ label, provider, onPiece, onEnd }: DrawnPhotoProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);

  const draw = useEffectEvent(async (canvas: HTMLCanvasElement, signal: AbortSignal) => {
    try {
      const screen = {
        width: innerWidth * devicePixelRatio,
        height: innerHeight * devicePixelRatio,
      };
      const size = Math.ceil(Math.min(screen.width, screen.height));
      const file = await loadPhoto(provider, { signal, onPiece, size });
      if (signal.aborted) return;
      if (isGif(file)) {
        onEnd(false);
        return;
      }
      const photo = await (file instanceof HostFile
        ? drawServed(file, screen, signal)
        : drawPhoto({ file, screen }));
      if (signal.aborted) {
        photo.close();
        return;
      }
      canvas.width = photo.width;
      canvas.height = photo.height;
      canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(photo);
      onEnd(true);
    } catch (error) {
      if (signal.aborted) return;
      console.info(error);
      onEnd(false);
    }
  });

  useEffect(() => {
    const canvas = canvasRef.current;
    if (!canvas) return;
    const runs = new LatestRun();
    const start = () => void draw(canvas, runs.start());
    start();
    // A turned screen has room for other pixels.
    addEventListener('resize', start);
    return () => {
      removeEventListener('resize', start);
      runs.end();
      // Gives its memory back at once.
      canvas.width = 0;
    };
  }, []);

  return (
    <canvas
      ref={canvasRef}
      role="img"
      aria-label={label}
      className={styles.photo}
      width={0}
      height={0}
    />
  );
}
