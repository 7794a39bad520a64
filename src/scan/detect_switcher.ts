import type { MediaItem } from '../moments/media/media_item';
import { device } from '../platform/device';
import { JuxKpxPlugin } from '../shell/plugins/jux_kpx_plugin';
import { DetectConfig } from './detect_config';

/** The first detections of a scan are slower than the others. */
const warmUpCount = 5;
const minDetectCount = 10;

/** Below a mean cost in milliseconds the phone can look at larger pictures. The fastest come first. */
const modes = [
  { switchMode: 3, maxCost: 100, modelSize: 512, mediaSize: 1536 },
  { switchMode: 2, maxCost: 170, modelSize: 320, mediaSize: 1024 },
];

/** Measures in each scan how fast the phone detects, and lets a fast one look closer, once. */
class Switcher {
  enable = true;
  /** 1 for any phone, 2 for a faster one, 3 for a fast one. */
  switchMode = 1;
  hasSwitched = false;
  skipCount = 0;
  detectCount = 0;
  /** Milliseconds in all. */
  detectCost = 0;

  /** To be called when a scan begins. */
  reset() {
    if (!this.enable) return;
    Object.assign(this, {
      switchMode: 1,
      hasSwitched: false,
      skipCount: 0,
      detectCount: 0,
      detectCost: 0,
    });
    DetectConfig.modelConfig.max_size = 320;
    DetectConfig.mediaSize = 512;
  }

  /** To be called with each media that has been looked at. */
  onFinishDetect({ detectCost }: MediaItem) {
    if (!this.enable) return;
    if (this.skipCount < warmUpCount) {
      this.skipCount++;
      return;
    }
    this.detectCount++;
    this.detectCost += detectCost;
    if (this.detectCount < minDetectCount || this.hasSwitched) return;
    const cost = this.detectCost / this.detectCount;
    const mode = modes.find(({ maxCost }) => cost < maxCost);
    if (!mode || mode.switchMode === this.switchMode) return;
    DetectConfig.modelConfig = { max_size: mode.modelSize };
    DetectConfig.mediaSize = mode.mediaSize;
    if (device.isAndroid) {
      JuxKpxPlugin.updateMediaCacheStrategy(mode.mediaSize, DetectConfig.videoStrategy);
    }
    this.switchMode = mode.switchMode;
    this.hasSwitched = true;
  }
}

export const DetectSwitcher = new Switcher();
