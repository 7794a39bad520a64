/** How far a finger moves, in pixels, before it is clear that it drags to the side. */
const slop = 4;

interface TouchListener {
  /** Where a finger is on the bar, from 0 at its left end to 1. */
  move(place: number): void;
  /** The finger is up again. */
  end(place: number): void;
  /** The drag has become another one, such as a scroll of the page. */
  cancel(): void;
}

/** Tells of each touch on a bar, also when it goes on beside the bar. */
export function followTouch(bar: HTMLElement, listener: TouchListener, signal: AbortSignal) {
  let touch: { id: number; x: number; y: number; isSideways: boolean } | undefined;

  const getPlace = ({ clientX }: PointerEvent) => {
    const { left, width } = bar.getBoundingClientRect();
    return Math.min(Math.max((clientX - left) / width, 0), 1);
  };

  const down = (event: PointerEvent) => {
    if (touch || event.button !== 0) return;
    const { pointerId: id, clientX: x, clientY: y } = event;
    touch = { id, x, y, isSideways: false };
    bar.setPointerCapture(id);
    listener.move(getPlace(event));
  };

  const move = (event: PointerEvent) => {
    if (event.pointerId !== touch?.id) return;
    const x = Math.abs(event.clientX - touch.x);
    touch.isSideways ||= x > slop && x > Math.abs(event.clientY - touch.y);
    // Until then, whatever lies around the bar may take the finger for a drag up or down.
    if (touch.isSideways) event.stopPropagation();
    listener.move(getPlace(event));
  };

  const up = (event: PointerEvent) => {
    if (event.pointerId !== touch?.id) return;
    touch = undefined;
    listener.end(getPlace(event));
  };

  const lose = (event: PointerEvent) => {
    if (event.pointerId !== touch?.id) return;
    touch = undefined;
    listener.cancel();
  };

  bar.addEventListener('pointerdown', down, { signal });
  bar.addEventListener('pointermove', move, { signal });
  bar.addEventListener('pointerup', up, { signal });
  bar.addEventListener('lostpointercapture', lose, { signal });
}
