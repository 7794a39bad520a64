/// <reference types="vite/client" />
import { Gallery } from '../phone/gallery/gallery';
import type { GalleryMedia } from '../phone/gallery/gallery_media';
import { hashFile } from '../phone/uploader/hash_file';

// What the phone knows of its photos and videos, on its own page: on the app's page a file that is
// still to be drawn would wait for itself.

/** The SHA-256 of all that a scan has to take, as the phone's labels say. */
export function hashChildMedias() {
  const gallery = new Gallery();
  const medias = [...gallery.medias].filter(
    ({ babyProbability, width, height, duration = 3000 }) =>
      babyProbability > 0.5 &&
      Math.min(width, height) >= 600 &&
      duration >= 3000 &&
      duration <= 120_000,
  );
  return hashAll(gallery, medias);
}

/** The SHA-256 of the photos and videos with these paths. */
export function hashMedias(paths: readonly string[]) {
  const gallery = new Gallery();
  const medias = [...gallery.medias].filter(({ path }) => paths.includes(path));
  return hashAll(gallery, medias);
}

const hashAll = (gallery: Gallery, medias: readonly GalleryMedia[]) =>
  Promise.all(medias.map(async (media) => hashFile(await gallery.getFile(media))));
