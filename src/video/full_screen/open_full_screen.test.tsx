import { expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { clip, followPlayers } from '../test_videos';
import { VideoManager } from '../video_manager';
import { VideoShellWidget } from '../views/video_shell_widget';

test.each([
  ['its controller', (manager: VideoManager) => manager.controller.exitFullScreen()],
  ['the back key', () => appNavigator.back()],
  ['its release', (manager: VideoManager) => manager.destroy()],
])(
  'a video plays on in full screen until %s ends that, and the phone is as before',
  async (_, leave) => {
    const calls: unknown[] = [];
    connectTestHost().handle('host', (method, args) => {
      calls.push([method, args]);
      return method === 'getBrightness' ? 0.4 : true;
    });
    const getPlayers = followPlayers();
    const manager = new VideoManager(clip);
    const { page } = await showTestPage(() => <VideoShellWidget videoManager={manager} />);
    manager.startPlay();
    await expect.poll(() => document.querySelector('video')?.currentTime).toBeGreaterThan(0);
    const [player] = getPlayers();
    const inline = player?.parentElement;
    const pauses: unknown[] = [];
    player?.addEventListener('pause', (event) => pauses.push(event));

    manager.controller.enterFullScreen();
    await expect.poll(() => appNavigator.top).not.toBe(page);
    await expect.poll(() => player?.parentElement).not.toBe(inline);
    await leave(manager);
    await expect.poll(() => player?.parentElement).toBe(inline);
    await expect.poll(() => calls.at(-1)).toEqual(['setBrightness', { percent: 0.4 }]);
    expect(appNavigator.top).toBe(page);
    expect(manager.controller.value.fullScreen).toBe(false);
    expect(pauses).toEqual([]);
    // The clip is upright, and so is the screen.
    expect(calls.slice(0, -1)).toEqual([
      ['getBrightness', null],
      ['systemBars', { visible: [] }],
      ['systemBars', { visible: ['top', 'bottom'] }],
    ]);
    manager.destroy();
  },
);
