import { encodeBase64 } from '../src/platform/encode_base64';

/** The random bytes before the encrypted ones, which make every encryption another. */
const ivLength = 12;

/** The key is 32 bytes in Base64, and the result is Base64 too. */
export async function encrypt(key: string, text: string) {
  const iv = crypto.getRandomValues(new Uint8Array(ivLength));
  const plain = new TextEncoder().encode(text);
  const secret = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await readKey(key), plain);
  return encodeBase64(new Uint8Array(await new Blob([iv, secret]).arrayBuffer()));
}

/** Fails for a text that wasn't encrypted with this key. */
export async function decrypt(key: string, text: string) {
  const bytes = decodeBase64(text);
  const algorithm = { name: 'AES-GCM', iv: bytes.subarray(0, ivLength) };
  const secret = bytes.subarray(ivLength);
  const plain = await crypto.subtle.decrypt(algorithm, await readKey(key), secret);
  return new TextDecoder().decode(plain);
}

function readKey(key: string) {
  return crypto.subtle.importKey('raw', decodeBase64(key), 'AES-GCM', false, [
    'encrypt',
    'decrypt',
  ]);
}

function decodeBase64(text: string) {
  return Uint8Array.from(atob(text), (char) => char.charCodeAt(0));
}
