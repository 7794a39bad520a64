/**
 * Completes once the next frame has been drawn, and asks for that frame. A hidden page draws it when
 * it is shown again.
 */
export function afterFrame() {
  return new Promise<void>((resolve) => {
    // Frame callbacks run right before the drawing, so the turn after them comes right behind it.
    requestAnimationFrame(() => setTimeout(resolve));
  });
}
