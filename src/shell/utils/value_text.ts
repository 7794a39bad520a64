import { isMap } from '../../toolkit/record';

/** A number that may have decimals, with at least one. */
export const toDoubleText = (value: number) =>
  Number.isInteger(value) ? value.toFixed(1) : String(value);

/** Lists and maps for developers to read: "{name: Home, kids: [1, 2]}". */
export function toValueText(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(toValueText).join(', ')}]`;
  if (!isMap(value)) return String(value);
  const entries = Object.entries(value).map(([key, entry]) => `${key}: ${toValueText(entry)}`);
  return `{${entries.join(', ')}}`;
}
