import type { ReactNode } from 'react';
import { systemBars } from '../../platform/system_bars';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import type { VideoPlayerController } from '../video_player_controller';
import { videoPlayerPlatform } from '../video_player_platform';

/**
 * Gives a video the whole screen, turned to the video's shape, until its controller or the back key
 * ends that. Then the screen is as it was.
 */
export async function openFullScreen(controller: VideoPlayerController, view: ReactNode) {
  const brightness = await videoPlayerPlatform.getWinCurrentBrightness().catch(() => undefined);
  systemBars.setVisible([]);
  const { width, height } = controller.value.size ?? { width: 1, height: 1 };
  const turnBack = await turnScreen(width >= height ? 'landscape' : 'portrait');

  // The user may have been faster than the phone.
  if (controller.value.fullScreen) {
    const route = appNavigator.push({ view: () => view });
    const unsubscribe = controller.subscribe(() => {
      if (!controller.value.fullScreen) route.close();
    });
    await route.result;
    unsubscribe();
    controller.exitFullScreen();
  }

  systemBars.setVisible(['top', 'bottom']);
  await turnBack?.();
  if (brightness !== undefined) await videoPlayerPlatform.setBrightness(brightness);
}

/** Gives the way back, if the phone has turned. */
async function turnScreen(to: 'landscape' | 'portrait') {
  if (matchMedia(`(orientation: ${to})`).matches) return;
  const turns = {
    landscape: () => videoPlayerPlatform.setOrientationLandscape(),
    portrait: () => videoPlayerPlatform.setOrientationPortrait(),
  };
  if (await turns[to]()) return turns[to === 'landscape' ? 'portrait' : 'landscape'];
}
