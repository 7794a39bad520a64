import type { GalleryMedia } from './gallery_media';

/** The names of what lies in a folder of the gallery. */
export function listFolder(medias: Iterable<GalleryMedia>, path: string) {
  const folder = `${path.replace(/\/+$/, '')}/`;
  const folders = new Set<string>();
  const files: string[] = [];
  for (const media of medias) {
    if (!media.path.startsWith(folder)) continue;
    const [name = '', ...rest] = media.path.slice(folder.length).split('/');
    if (rest.length > 0) folders.add(name);
    else files.push(name);
  }
  return { folders: [...folders].sort(), files: files.sort() };
}
