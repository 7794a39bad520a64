import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { eventBus } from '../../shell/events/event_bus';
import { UploadAni } from './upload_ani';

/** Lets a second pass in some milliseconds. */
function hurry() {
  for (const animation of document.getAnimations()) animation.playbackRate = 100;
}

test('the badge of a scan goes when no upload begins, and else once all is uploaded', async () => {
  const callback = vi.fn();
  const isGone = () => {
    hurry();
    return callback.mock.calls.length > 0;
  };
  const { container, rerender } = await render(
    <UploadAni scanProgress={37} uploadProgress={0} callback={callback} />,
  );
  const show = (scanProgress: number, uploadProgress: number) =>
    rerender(
      <UploadAni scanProgress={scanProgress} uploadProgress={uploadProgress} callback={callback} />,
    );
  const getOpacity = () => getComputedStyle(container.querySelector('span') as Element).opacity;

  await show(100, 0);
  await expect.poll(isGone).toBe(true);
  expect(getOpacity()).toBe('0');

  // Another scan, with a backup after it.
  callback.mockClear();
  await show(5, 0);
  expect(getOpacity()).toBe('1');
  await show(100, 1);
  const end = performance.now() + 300;
  await expect.poll(() => isGone() || performance.now() > end).toBe(true);
  expect(callback).not.toHaveBeenCalled();
  await show(100, 100);
  await expect.poll(isGone).toBe(true);
  expect(callback).toHaveBeenCalledOnce();

  await show(0, 0);
  expect(container).toBeEmptyDOMElement();
  eventBus.emit('EVENT_VOG_PLAY_HEADER_ANIMATION');
});
