/**
 * After a drag the click belongs to whoever has captured the pointer. WebKit gives it to what lies under
 * the pointer, which nobody has tapped.
 */
export function dropStrayClicks() {
  let touched: EventTarget | null = null;
  let captor: EventTarget | null = null;

  const capture = { capture: true };
  addEventListener(
    'pointerdown',
    ({ target }) => {
      touched = target;
      captor = null;
    },
    capture,
  );
  addEventListener(
    'gotpointercapture',
    ({ target }) => {
      // A finger is captured by what it touches, and taps that.
      captor = target === touched ? null : target;
    },
    capture,
  );
  addEventListener(
    'click',
    (event) => {
      const isByPointer = event.detail > 0;
      if (!captor || !isByPointer || event.target === captor) return;
      event.stopPropagation();
      event.preventDefault();
    },
    capture,
  );
}
