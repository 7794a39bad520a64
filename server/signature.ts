import { encodeBase64 } from '../src/platform/encode_base64';

/** The signature of a request that was made at the vcode, a time in whole seconds. */
export async function sign(secret: string, vcode: string) {
  const encoder = new TextEncoder();
  const hmac = { name: 'HMAC', hash: 'SHA-256' };
  const key = await crypto.subtle.importKey('raw', encoder.encode(secret), hmac, false, ['sign']);
  const signature = await crypto.subtle.sign('HMAC', key, encoder.encode(vcode));
  return encodeBase64(new Uint8Array(signature));
}
