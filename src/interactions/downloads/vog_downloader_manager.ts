import { device } from '../../platform/device';
import { downloads } from '../../platform/downloads';
import { folders } from '../../platform/folders';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { ULog } from '../../shell/plugins/ulog';

interface FileToSave {
  /** Also that of a stored file. */
  readonly url: string;
  readonly fileName: string;
}

const log = (text: string) => ULog.i('VogDownloaderManager', text);

/** Saves photos and videos of the family to the phone. */
export const VogDownloaderManager = {
  /** Hears of all downloads until the returned function is called. */
  registerDownloadListener: downloads.subscribe,

  /** Gives the id that the listeners hear. */
  async enqueue({ url, fileName }: FileToSave) {
    const savedDir = VogDownloaderManager.getSaveDir();
    log(`enqueue() url: ${url}  fileName: ${fileName} savedDir: ${savedDir}`);
    return downloads.start(await getStoredFileUrl(url), `${savedDir}/${fileName}`);
  },

  /** Ends a download. One that is complete keeps its file, unless that is to go as well. */
  async remove(taskId: string, { shouldDeleteContent = false } = {}) {
    log(`remove() taskId: ${taskId}  shouldDeleteContent: ${shouldDeleteContent}`);
    await downloads.stop(taskId, { deletesFile: shouldDeleteContent });
  },

  /** Where the files lie. On Android the user finds them there. */
  getSaveDir: () =>
    device.isIos
      ? folders.temporary.replaceAll('/Library/Caches', '/tmp/downloader')
      : `${folders.external}/禾苗册`,
};
