import type { FamilyItem } from '../../family/family_item';
import { ChangeNotifier } from '../../platform/change_notifier';
import { device } from '../../platform/device';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { network } from '../../platform/network';
import { eventBus } from '../../shell/events/event_bus';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { ULog } from '../../shell/plugins/ulog';
import { LatestRun } from '../../toolkit/latest_run';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import { Toast } from '../../ui/toast/toast';
import { ShowBigImageStat } from '../viewer/show_big_image_stat';
import { VogDownloaderManager } from './vog_downloader_manager';

interface MediaFile {
  /** Empty while the server has no such file. */
  readonly url: string;
  readonly fileName: string;
  readonly mediaType: number | undefined;
}

/** Whether the user has agreed to pay for downloads, which holds until the app ends. */
let hasAllowDownloadInMobile = false;

/** Brings photos and videos from an open viewer into the phone's album, one at a time. */
export class MediaDownload extends ChangeNotifier<void> {
  /** Percent, from the first sign of the server on. */
  progress: number | undefined;
  readonly #run = new LatestRun();
  #isOpen = false;

  constructor(private readonly familyItem: FamilyItem | undefined) {
    super();
  }

  /** Belongs to an open viewer until the returned function is called. */
  readonly attach = () => {
    this.#isOpen = true;
    const stops = [
      network.subscribe((state) => {
        if (!this.#isRunning || state === 'wifi') return;
        if (state === 'mobile' && hasAllowDownloadInMobile) return;
        this.cancel();
        Toast.show('网络不稳定，已取消本地下载');
      }),
      eventBus.on('GALLERY_INTERACTION_DOWNLOAD_CLOSE', () => {
        if (!this.#isRunning) return;
        // What covers the page goes with the viewer.
        this.#run.end();
        Toast.show('已取消本次下载');
      }),
    ];
    return () => {
      for (const stop of stops) stop();
      this.#isOpen = false;
      this.cancel();
    };
  };

  /** Goes on if there is a network, and the user agrees to what it costs. */
  askForNetwork(onReady: () => void) {
    if (network.state === 'none') {
      Toast.show('下载失败，请检查网络后再试~');
    } else if (network.state === 'mobile' && !hasAllowDownloadInMobile) {
      const allow = () => {
        hasAllowDownloadInMobile = true;
        onReady();
      };
      showZQDialog({
        child: <ConfirmDialog desc="当前为移动网络将使用流量下载" onClickConfirm={allow} />,
      });
    } else {
      onReady();
    }
  }

  /** Saves the file if the phone's owner lets the app do so. */
  start(file: MediaFile) {
    if (this.#isRunning) return;
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      if (isGranted && this.#isOpen) void this.#save(file);
    });
  }

  cancel() {
    this.#run.end();
    this.#cover(undefined);
  }

  get #isRunning() {
    return !this.#run.signal.aborted;
  }

  #cover(progress: number | undefined) {
    this.progress = progress;
    this.notify();
  }

  async #save(file: MediaFile) {
    const signal = this.#run.start();
    const startedAt = Date.now();
    const cover = (progress: number) => this.#cover(progress);
    const isComplete = (await load(file, signal, cover).catch(reportError)) ?? false;
    const time = Date.now() - startedAt;
    ShowBigImageStat.statDownloadResult(isComplete, time, file.mediaType, this.familyItem);
    // Whoever has ended it has said so.
    if (signal.aborted) return;
    this.cancel();
    const message = isComplete ? await saveToAlbum(file) : '文件下载失败';
    if (this.#isOpen) Toast.show(message);
  }
}

/** Tells whether the file is there, which is whole then. Nothing is left of any other. */
async function load(
  { url, fileName }: MediaFile,
  signal: AbortSignal,
  onProgress: (percent: number) => void,
) {
  if (!url) return false;
  const taskId = await VogDownloaderManager.enqueue({ url, fileName });
  let stopListening = () => {};
  const isComplete = await new Promise<boolean>((resolve) => {
    stopListening = VogDownloaderManager.registerDownloadListener(({ id, state, progress }) => {
      if (id !== taskId) return;
      if (state === 'running') onProgress(progress);
      else resolve(state === 'complete');
    });
    if (signal.aborted) resolve(false);
    signal.addEventListener('abort', () => resolve(false));
  });
  stopListening();
  const shouldDeleteContent = !isComplete;
  const task = `${taskId}  shouldDeleteContent: ${shouldDeleteContent}`;
  ULog.i('GalleryInteraction', `_clearCurrDownloadTask() ${task}`);
  void VogDownloaderManager.remove(taskId, { shouldDeleteContent });
  return isComplete;
}

/** Gives what to tell the user. */
async function saveToAlbum({ fileName, mediaType }: MediaFile) {
  const isVideo = mediaType === MediaType.video;
  const kind = isVideo ? '视频' : '图片';
  const path = `${VogDownloaderManager.getSaveDir()}/${fileName}`;
  try {
    const answer = await JuxMediaPlugin.saveToAlbum(path, !isVideo);
    if (answer?.result !== false) return `${kind}已保存至${device.isAndroid ? path : '系统相册'}`;
  } catch (error) {
    reportError(error);
  }
  return `${kind}下载失败，请重试~`;
}
