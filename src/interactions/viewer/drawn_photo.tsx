import { useEffect, useEffectEvent, useRef } from 'react';
import { connectWorker } from '../../platform/worker_calls';
import type { PhotoProvider } from './gallery_config';
import styles from './gallery_page.module.css';
import type { PhotoToDraw } from './photo_painter';

interface DrawnPhotoProps {
  provider: PhotoProvider;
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
export function DrawnPhoto({ provider, onEnd }: DrawnPhotoProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);

  const draw = useEffectEvent(async (canvas: HTMLCanvasElement, signal: AbortSignal) => {
    try {
      const source = await provider.open();
      if (signal.aborted) return;
      const photo = await drawPhoto({
        source,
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
      console.info(error);
      if (!signal.aborted) onEnd(false);
    }
  });

  useEffect(() => {
    const canvas = canvasRef.current;
    if (!canvas) return;
    const use = new AbortController();
    void draw(canvas, use.signal);
    return () => {
      use.abort();
      // Gives its memory back at once.
      canvas.width = 0;
    };
  }, []);

  return <canvas ref={canvasRef} className={styles.photo} width={0} height={0} />;
}
