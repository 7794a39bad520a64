/**
 * Gives how long each frame took while a finger moved a list by these distances, in pixels.
 * @param {import('playwright').Locator} list
 * @param {import('playwright').CDPSession} input
 * @param {number[]} distances
 * @param {number} [rest] how long the finger waits after each, in milliseconds
 */
export async function timeScrolling(list, input, distances, rest = 0) {
  const clock = await list.evaluateHandle(() => {
    /** @type {number[]} */
    const times = [];
    let last = performance.now();
    /** @param {number} now */
    const count = (now) => {
      times.push(now - last);
      last = now;
      frame = requestAnimationFrame(count);
    };
    let frame = requestAnimationFrame(count);
    const stop = () => {
      cancelAnimationFrame(frame);
      return times;
    };
    return { stop };
  });
  for (const yDistance of distances) {
    const gesture = { x: 180, y: 400, yDistance, speed: 4000, preventFling: true };
    await input.send('Input.synthesizeScrollGesture', { ...gesture, gestureSourceType: 'mouse' });
    if (rest > 0) await new Promise((resolve) => setTimeout(resolve, rest));
  }
  const times = await clock.evaluate(({ stop }) => stop());
  await clock.dispose();
  return times;
}
