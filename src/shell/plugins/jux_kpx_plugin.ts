import type {
  Detection,
  JuxKpxBabyGender,
  VideoStrategy,
} from '../../platform/host_api/detection_channel';
import { BasePlugin, type PluginCallback } from './base_plugin';

interface DetectOptions {
  forwardType?: number;
  mediaCacheKey?: string;
  modelConfig?: Record<string, unknown>;
  threads?: number;
}

/** The host's component that finds out whether a photo or video shows a baby. */
class KpxPlugin extends BasePlugin<'jux_kpx_plugin'> {
  constructor() {
    super('jux_kpx_plugin');
  }

  /**
   * The callback gets {"data": {"result": [probability], …}} later, and tells whether it waits for
   * more. A media without a path shows nothing, and nobody is asked.
   */
  async detectBaby(
    mediaPath: string,
    mediaSize: number,
    videoStrategy: VideoStrategy | undefined,
    babyGender: readonly JuxKpxBabyGender[],
    babyAge: readonly number[],
    modelType: number,
    callback: PluginCallback<{ data: Detection }>,
    { forwardType = 0, mediaCacheKey = '', modelConfig, threads = 4 }: DetectOptions = {},
  ) {
    if (!mediaPath) {
      callback({ data: { result: [] } });
      return;
    }
    await this.invokeMethodWithCallback('detectBaby', callback, {
      mediaPath,
      mediaSize,
      ...(videoStrategy && { videoStrategy: toMap(videoStrategy) }),
      babyGender,
      babyAge,
      modelType,
      forwardType,
      threads,
      mediaCacheKey,
      modelConfig: modelConfig ?? null,
    });
  }

  // The host decodes ahead what is to be looked at next. Nobody waits for these calls.

  initMediaCache(threads: number, mediaSize: number, videoStrategy?: VideoStrategy) {
    const strategy = videoStrategy ? toMap(videoStrategy) : null;
    void this.invokeMethod('initMediaCache', { threads, mediaSize, videoStrategy: strategy });
  }

  addMediaCache(mediaList: readonly string[]) {
    void this.invokeMethod('addMediaCache', { mediaList });
  }

  removeMediaCache(mediaList: readonly string[]) {
    void this.invokeMethod('removeMediaCache', { mediaList });
  }

  resetMediaCache() {
    void this.invokeMethod('resetMediaCache');
  }

  updateMediaCacheStrategy(mediaSize: number, videoStrategy?: VideoStrategy) {
    const strategy = videoStrategy ? toMap(videoStrategy) : null;
    void this.invokeMethod('updateMediaCacheStrategy', { mediaSize, videoStrategy: strategy });
  }
}

export const JuxKpxPlugin = new KpxPlugin();

/** All keys, in the host's order. */
function toMap({
  thumbnailPath = null,
  skip,
  precise,
  count,
  spacing,
  minProb,
}: VideoStrategy): VideoStrategy {
  return { thumbnailPath, skip, precise, count, spacing, minProb };
}
