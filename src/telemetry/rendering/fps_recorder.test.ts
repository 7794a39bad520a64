/*
 * Plays the events of a few frames to the recorder on a mocked clock, then checks which of them
 * arrive as data.
 */
import { expect, test, vi } from 'vitest';
import { RenderEvent, RouterEvent, UserInputEvent } from '../monitor/base_event';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { performanceEventCenter } from '../monitor/performance_event_center';
import { FpsRecorder } from './fps_recorder';
import { FrameData } from './frame_data';
import { PageNode } from './page_node';

test('frames are measured from the first touch until the next page', () => {
  new FpsRecorder();
  document.body.innerHTML = `<div style="height: 100px; overflow: auto">
    <p style="height: 500px">text</p>
  </div>`;
  const list = document.body.firstElementChild;
  const root = new PageNode(document.body);
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  const begin = () => performanceEventCenter.dispatchEvent(new RenderEvent('beginFrame'));
  const touch = () =>
    performanceEventCenter.dispatchEvent(new UserInputEvent(new PointerEvent('pointerdown')));
  const end = (milliseconds: number) => {
    // The mock gives its last value back, so the clock adds up: 1, 3.5, 7.5 and 15.5 ms.
    now.mockReturnValue(now() + milliseconds);
    performanceEventCenter.dispatchEvent(new RenderEvent('endFrame', root));
  };

  begin();
  touch();
  // This frame began before the touch, so no start was kept for it and it isn't recorded.
  end(1);
  begin();
  end(2.5);
  // The root stays the same, so the list isn't searched for again; its node reads the offset anew
  // for each frame.
  list?.scrollTo(0, 30);
  begin();
  end(4);
  // The push ends the measuring, which leaves out the frame of 8 ms.
  performanceEventCenter.dispatchEvent(new RouterEvent('push'));
  begin();
  end(8);
  now.mockRestore();
  expect(performanceDataCenter.pull(FrameData)).toMatchObject([
    { frameDrawTime: 2500, scrollOffset: 0 },
    { frameDrawTime: 4000, scrollOffset: 30 },
  ]);
});
