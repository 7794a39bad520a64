import { MediaType } from '../../src/platform/host_api/gallery_channel';
import type { App } from '../app';
import type { Gallery } from '../gallery/gallery';
import { fitInto } from '../gallery/gallery_media';
import { Random } from '../gallery/random';
import { storage } from '../storage';

/** Recognises babies: it knows from the samples which of them show one. */
export function serveDetection(app: App, gallery: Gallery) {
  app.serve('jux_kpx_plugin', {
    detectBaby: async ({ mediaPath, mediaSize }) => {
      // However slow the computer is, the scan's page has the time to show what it finds. Tests and
      // benches set another one, in milliseconds, also while it scans.
      const duration = storage.read<number>('detectionTime') ?? 40;
      await Promise.all([
        gallery.provided,
        new Promise((resolve) => setTimeout(resolve, duration)),
      ]);
      return { data: detect(gallery, mediaPath, mediaSize) };
    },
    // Nothing has to be decoded ahead.
    initMediaCache: () => {},
    addMediaCache: () => {},
    removeMediaCache: () => {},
    resetMediaCache: () => {},
    updateMediaCacheStrategy: () => {},
  });
}

function detect(gallery: Gallery, mediaPath: string, mediaSize: number) {
  const media = gallery.find(mediaPath);
  const random = new Random(media?.id ?? 0);
  const detectCost = random.count(28, 60);
  const decodeCost =
    media?.mediaType === MediaType.video ? random.count(60, 160) : random.count(12, 40);
  const { width, height } = media ? fitInto(media, mediaSize) : { width: 0, height: 0 };
  return {
    result: media ? [media.babyProbability] : [],
    // What a real phone would need.
    detectCost,
    decodeCost,
    totalCost: detectCost + decodeCost,
    detectIndex: 0,
    resolution: `${width}x${height}`,
    list: [],
  };
}
