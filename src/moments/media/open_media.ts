import { openFile } from '../../platform/files';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';

/** The file at that path, if there is one. The size is that of `openFile`. */
export async function findFile(path: string | undefined, size?: number) {
  return path ? openFile(path, size).catch(() => undefined) : undefined;
}

/** What a page loads the server's copy from, if there is one. */
export async function findCloudCopy(url: string | undefined) {
  if (!url) return undefined;
  return getStoredFileUrl((await JuxBaseframeworkPlugin.expandZQParam(url)) ?? '');
}
