/**
 * The JSON text of a value. What JSON would drop or change in silence (undefined, NaN, dates, maps,
 * instances of classes) fails with its key.
 */
export function encodeJson(value: unknown): string {
  return JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
    if (!isJson(this[key])) {
      throw new TypeError(`"${key}" is no JSON value: ${String(this[key])}`);
    }
    return written;
  });
}

/** Whether the value itself is JSON; what lies in it is asked on its own. */
function isJson(value: unknown) {
  if (typeof value === 'number') return Number.isFinite(value);
  if (typeof value !== 'object') return typeof value === 'string' || typeof value === 'boolean';
  if (value === null || Array.isArray(value)) return true;
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || prototype === Object.prototype;
}
