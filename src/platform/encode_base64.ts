/** As many bytes as every web view takes as arguments of one call. */
const chunkSize = 0x8000;

/** The bytes as standard Base64 text. */
export function encodeBase64(bytes: Uint8Array) {
  let binary = '';
  for (let start = 0; start < bytes.length; start += chunkSize) {
    const chunk = bytes.subarray(start, start + chunkSize);
    // Spread, the bytes would take eight times as long.
    binary += Reflect.apply(String.fromCharCode, null, chunk);
  }
  return btoa(binary);
}
