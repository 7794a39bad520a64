import { scrollNotifications } from '../../toolkit/scroll_notifications';
import { PageNode } from './page_node';
import type { RenderNode } from './render_node';

interface FrameListener {
  /** Whether frames count in which things only move. */
  isMeasuring(): boolean;
  /** The time is on the clock of `performance.now()`. */
  beginFrame(startTime: number): void;
  /** The frame is drawn. The root is that of the whole page, and the same one until that changes. */
  endFrame(root: RenderNode): void;
}

/**
 * Tells of the frames in which the page changes or scrolls, and moves while that is measured. While
 * it rests, no frame is asked for.
 */
export function followFrames({ isMeasuring, beginFrame, endFrame }: FrameListener) {
  let root = new PageNode(document.body);
  let framesLeft = 0;
  let isRunning = false;
  let mayMove = false;
  const { port1, port2 } = new MessageChannel();

  const requestFrame = () => {
    isRunning = true;
    const askedAt = performance.now();
    requestAnimationFrame((time) => {
      framesLeft--;
      // It arrives once styles, layout and the drawing are done.
      port2.postMessage(null);
      // The page's own callbacks and scroll listeners have come first: they are part of the frame.
      beginFrame(Math.max(time, askedAt));
    });
  };
  const askFrame = () => {
    // What changes the page in one frame often does so in the next, before it could be asked for.
    framesLeft = 2;
    if (!isRunning) requestFrame();
  };
  port1.onmessage = () => {
    isRunning = false;
    endFrame(root);
    if (framesLeft === 0 && mayMove && isMeasuring()) {
      mayMove = document.getAnimations().some(isMoving);
      if (mayMove) framesLeft = 1;
    }
    if (framesLeft > 0) requestFrame();
  };

  const followChange = () => {
    root = new PageNode(document.body);
    mayMove = true;
    askFrame();
  };
  new MutationObserver(followChange).observe(document.body, {
    attributes: true,
    characterData: true,
    childList: true,
    subtree: true,
  });
  // Pictures, and what moves by its style alone.
  for (const type of ['load', 'animationstart', 'transitionrun']) {
    document.addEventListener(type, followChange, { capture: true });
  }
  scrollNotifications.subscribe(askFrame);
}

/** Animations go on where nobody sees them. */
function isMoving({ playState, effect }: Animation) {
  const target = effect instanceof KeyframeEffect ? effect.target : null;
  return playState === 'running' && !target?.closest('[data-offstage]');
}
