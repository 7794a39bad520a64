import type { MediaItem } from '../../moments/media/media_item';
import { device } from '../../platform/device';
import { JuxKpxPlugin } from '../../shell/plugins/jux_kpx_plugin';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { DeviceUtil } from '../../shell/utils/device_util';
import { DetectConfig } from '../detect_config';
import { shouldSkip } from './should_skip';

/** What the phone decodes ahead for a scan: on Android the detection does it, else the gallery. */
export const mediaCache = {
  getKey(media: MediaItem) {
    if (shouldSkip(media) < 0) return undefined;
    return device.isIos ? media.localIdentifier : media.path;
  },

  init() {
    if (device.isIos) {
      void JuxMediaPlugin.setThumbnailMaxSize({ size: 1024 });
      return;
    }
    const { decodeThreads, mediaSize, videoStrategy } = DetectConfig;
    const threads = DeviceUtil.isLowDevice()
      ? Math.max(1, Math.round(decodeThreads / 2))
      : decodeThreads;
    JuxKpxPlugin.initMediaCache(threads, mediaSize, videoStrategy);
  },

  add(medias: readonly MediaItem[]) {
    if (device.isIos) return;
    JuxKpxPlugin.addMediaCache(medias.flatMap((media) => mediaCache.getKey(media) ?? []));
  },

  remove(media: MediaItem) {
    const key = device.isIos ? media.localIdentifier : mediaCache.getKey(media);
    if (!key) return;
    if (device.isIos) JuxMediaPlugin.removeMediaCache([key]);
    else JuxKpxPlugin.removeMediaCache([key]);
  },

  reset() {
    if (device.isIos) void JuxMediaPlugin.resetMediaCache();
    else JuxKpxPlugin.resetMediaCache();
  },
};
