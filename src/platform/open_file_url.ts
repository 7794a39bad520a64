import { openFile } from './files';

const prefix = 'file://';

/** Opens a file of the phone by "file://" and its path. Gives nothing for other addresses. */
export async function openFileUrl(url: string, size?: number) {
  if (url.startsWith(prefix)) return openFile(url.slice(prefix.length), size);
}
