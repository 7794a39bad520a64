import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** What the comment gateway knows the app by, at a time in epoch milliseconds. */
export function signRequest(appId: string, secret: string, time: number | string) {
  return generateMd5(`${appId}${secret}${time}`);
}

function generateMd5(text: string) {
  return bytesToHex(md5(utf8ToBytes(text)));
}
