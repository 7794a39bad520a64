import { useEffect, useEffectEvent, useRef } from 'react';
import { HostFile } from '../../platform/host_file';
import { connectWorker } from '../../platform/worker_calls';
import { LatestRun } from '../../toolkit/latest_run';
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

/**
 * A photo in the pixels of the screen. It lies on a canvas: what an `img` shows, the browser keeps in
 * memory long after it has gone.
 */
export function DrawnPhoto({ label, provider, onPiece, onEnd }: DrawnPhotoProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);

  const draw = useEffectEvent(async (canvas: HTMLCanvasElement, signal: AbortSignal) => {
    try {
      const file = await loadPhoto(provider, { signal, onPiece });
      if (signal.aborted) return;
      // No other thread can read it, and an `img` shows it without a stop.
      if (file instanceof HostFile) return onEnd(false);
      const photo = await drawPhoto({
        file,
        width: innerWidth * devicePixelRatio,
        height: innerHeight * devicePixelRatio,
      });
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
