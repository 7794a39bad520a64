import { scrollNotifications } from '../../toolkit/scroll_notifications';
import { PageNode } from './page_node';
import type { RenderNode } from './render_node';

interface FrameListener {
  beginFrame(): void;
  /** The frame is drawn. The root is that of the whole page, and the same one until that changes. */
  endFrame(root: RenderNode): void;
}

/**
 * Tells of the frames in which the page changes, scrolls or moves. While it rests, no frame is asked
 * for.
 */
export function followFrames({ beginFrame, endFrame }: FrameListener) {
  let root = new PageNode(document.body);
  let isAsked = false;
  let isRunning = false;
  let mayMove = false;
  const { port1, port2 } = new MessageChannel();

  const askFrame = () => {
    isAsked = true;
    if (isRunning) return;
    isRunning = true;
    requestAnimationFrame(() => {
      isAsked = false;
      // It arrives once styles, layout and the drawing are done.
      port2.postMessage(null);
      beginFrame();
    });
  };
  port1.onmessage = () => {
    isRunning = false;
    endFrame(root);
    if (mayMove && !isAsked) mayMove = document.getAnimations().some(isMoving);
    if (mayMove || isAsked) askFrame();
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
