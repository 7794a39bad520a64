import { setting } from '../../platform/setting';
import { zqAccountPlugin } from '../plugins/zq_account_plugin';
import { isStored } from './addresses';
import { VogRequestBuilder } from './vog_request_builder';

/**
 * The address to load a picture, video or other file from. Those that the app's storage holds come
 * through the app's own server, which a page can give the account's cookie to; all others are
 * loaded from where they are.
 */
export async function getStoredFileUrl(url: string) {
  if (!isStored(url, setting('VITE_STORAGE_HOSTS'))) return url;
  authorization ??= authorize().finally(() => {
    authorization = undefined;
  });
  await authorization;
  return `/media?url=${encodeURIComponent(url)}`;
}

/** Runs once for all files that are asked for meanwhile: a list that scrolls asks for hundreds. */
let authorization: Promise<void> | undefined;

async function authorize() {
  const { Cookie = noCookie } = await VogRequestBuilder.getQivAuthHeader();
  setCookie(Cookie);
}

const noCookie = '__uus=; max-age=0;';

/** For the requests to "/media", and no others. */
function setCookie(cookie: string) {
  // biome-ignore lint/suspicious/noDocumentCookie: the other interface is missing where there is no HTTPS
  document.cookie = `${cookie} path=/media; samesite=strict`;
}

zqAccountPlugin.changes.subscribe(() => setCookie(noCookie));
