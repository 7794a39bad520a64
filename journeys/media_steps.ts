/// <reference types="vite/client" />
import { hashFile } from '../phone/uploader/hash_file';
import { files, openFile } from '../src/platform/files';
import type { MediaType } from '../src/platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../src/shell/plugins/jux_media_plugin';

// The phone's photos and videos as the app gets them, on the app's own page.

export interface Media {
  readonly path: string;
  readonly media_type: MediaType;
  /** In milliseconds. */
  readonly duration?: number;
}

/** Photos or videos of the phone, the newest first. */
export async function findMedias(mediaType: MediaType, expectCount: number) {
  const page = { startIndex: 0, expectCount, mediaTypes: [mediaType] };
  const { medias = [] } = (await JuxMediaPlugin.loadMediasWithOption(page)) ?? {};
  return [...medias] as Media[];
}

/** The SHA-256 of each file. */
export function hashFiles(medias: readonly Media[]) {
  return Promise.all(
    medias.map(async ({ path }) => {
      // The phone draws its photos once they are asked for.
      await openFile(path);
      return hashFile(await files.open(path));
    }),
  );
}
