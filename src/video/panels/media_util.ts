/** Writes a time in milliseconds as minutes and seconds, and from one hour on with the hours. */
export function duration2String(duration: number) {
  if (duration < 0) return '-: negtive';
  const seconds = Math.floor(duration / 1000);
  const hours = Math.floor(seconds / 3600);
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60];
  const text = parts.map((part) => String(part).padStart(2, '0')).join(':');
  return hours > 0 ? `${hours}:${text}` : text;
}
