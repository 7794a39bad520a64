import { lifecycle } from '../../platform/lifecycle';
import { FpsRecorder } from '../rendering/fps_recorder';
import { followFrames } from '../rendering/frame_loop';
import { AppStatusEvent, RenderEvent, UserInputEvent } from './base_event';
import { performanceMonitor } from './performance';

/** Tells the monitor of frames, touches and the app's lifecycle, for as long as the app runs. */
export const PerformanceFlarnBinding = {
  install() {
    followFrames({
      isMeasuring: () => FpsRecorder.isMeasuring,
      beginFrame: (startTime) =>
        performanceMonitor.pushEvent(new RenderEvent('beginFrame', undefined, startTime)),
      endFrame: (root) => performanceMonitor.pushEvent(new RenderEvent('endFrame', root)),
    });
    // What follows on the first touch is of no interest to any recorder.
    addEventListener(
      'pointerdown',
      (event) => performanceMonitor.pushEvent(new UserInputEvent(event)),
      { capture: true, passive: true },
    );
    lifecycle.subscribe((state) => {
      if (state === 'resumed') performanceMonitor.pushEvent(new AppStatusEvent('appear'));
      if (state === 'paused') performanceMonitor.pushEvent(new AppStatusEvent('disappear'));
    });
  },
};
