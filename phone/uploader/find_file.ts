import { files, ignoreMissing } from '../../src/platform/files';
import { foldersByOs } from '../../src/platform/folders';
import type { UploadRequest } from '../../src/platform/host_api/upload_channel';
import type { Gallery } from '../gallery/gallery';

/** What the uploader needs of the phone's photos and videos. */
export type MediaFiles = Pick<Gallery, 'find' | 'getFileToSend' | 'getCoverToSend'>;

interface FoundFile {
  readonly file: Blob;
  /** The MIME type. */
  readonly type: string;
}

/** The file that the app wants to be sent, or nothing when the phone no longer has it. */
export async function findFile(
  gallery: MediaFiles,
  request: UploadRequest,
): Promise<FoundFile | undefined> {
  const { file_path: path = '', is_iCloud: isInCloud, local_identity: identifier } = request;
  const isCover = request.ext_info.is_video_cover;
  const madePath = request.video_cover_file_path ?? (isInCloud === false ? path : undefined);
  const made = madePath && (await openFile(madePath));
  if (made) return made;
  const media = gallery.find(identifier || path);
  if (media && isCover) return gallery.getCoverToSend(media).then(describe, ignoreMissing);
  if (media) {
    const file = await gallery.getFileToSend(media).catch(ignoreMissing);
    return file && { file, type: media.mimeType };
  }
  // On Android a file that the app has made comes by its path alone.
  return isCover || isInCloud !== undefined ? undefined : openFile(path);
}

/** Of a path in an iPhone's container the app sends only the end, since the container moves. */
function openFile(path: string) {
  const place = path.replace(/^\/Library\/Caches(?=\/)/, foldersByOs.ios.temporary);
  return files.open(place).then(describe, ignoreMissing);
}

const describe = (file: Blob) => ({ file, type: file.type });
