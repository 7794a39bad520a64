import { followFingers } from '../../toolkit/pan_zoom/follow_fingers';
import { videoPlayerPlatform } from '../video_player_platform';

export type SlideType = 'volume' | 'brightness';

/** A slide over half the height goes from one end to the other. */
const sensitivity = 2;

/**
 * Slides up and down change the phone's volume on the right half of the element, and the brightness
 * of its screen on the left one. Tells the new level, and nothing once the finger is up.
 */
export function followSlides(
  element: HTMLElement,
  onSlide: (type?: SlideType, level?: number) => void,
  signal: AbortSignal,
) {
  /** From 0 to 1. Read once: later slides go on from here. */
  let levels: Record<SlideType, number> | undefined;
  let isVertical = false;
  let type: SlideType | undefined;

  const readLevels = async () => {
    const volume = await videoPlayerPlatform.getCurrentVolumePercent();
    const brightness = await videoPlayerPlatform.getWinCurrentBrightness();
    levels ??= { volume, brightness };
  };

  followFingers(
    element,
    {
      hold() {},
      begin(way) {
        isVertical = way !== undefined && Math.abs(way.y) > Math.abs(way.x);
        if (isVertical && !levels) void readLevels();
      },
      move({ y, middle }) {
        if (!isVertical) return;
        type ??= middle.x < 0 ? 'brightness' : 'volume';
        if (!levels) return;
        const level = levels[type] - (y * sensitivity) / element.clientHeight;
        levels[type] = Math.min(Math.max(level, 0), 1);
        if (type === 'volume') void videoPlayerPlatform.setSystemVolume(levels.volume);
        else void videoPlayerPlatform.setBrightness(levels.brightness);
        onSlide(type, levels[type]);
      },
      end() {
        isVertical = false;
        type = undefined;
        onSlide();
      },
      zoom() {},
    },
    signal,
  );
}
