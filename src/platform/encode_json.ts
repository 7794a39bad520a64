/**
 * The JSON text of a value. What JSON would change in silence (NaN, dates, maps, instances of
 * classes that don't write themselves as JSON objects) fails with its key; entries without a value
 * are left out.
 */
export function encodeJson(value: unknown): string {
  // Long lists take several times as long when each value is looked at on the way.
  if (isPlain(value)) return JSON.stringify(value);
  return JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
    const raw = this[key];
    if (raw !== undefined && !isJson(typeof written === 'object' ? written : raw)) {
      throw new TypeError(`"${key}" is no JSON value: ${Object.prototype.toString.call(raw)}`);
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

/** Whether all of it is JSON as it stands. */
function isPlain(value: unknown): boolean {
  if (!isJson(value)) return false;
  return typeof value !== 'object' || value === null || Object.values(value).every(isPlain);
}
