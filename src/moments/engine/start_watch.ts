/** Measures steps one after the other: each call gives the whole milliseconds since the one before. */
export function startWatch() {
  let last = performance.now();
  return () => {
    const start = last;
    last = performance.now();
    return Math.round(last - start);
  };
}
