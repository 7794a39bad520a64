import { HttpClient } from '../../platform/http/http_client';
import { getStoredFileUrl } from './stored_file';

const client = new HttpClient({ baseUrl: '', connectTimeout: 30_000, receiveTimeout: 30_000 });

export const AuthFileFetcher = {
  /** The bytes of a stored file, from the browser's cache if it has them. An empty file gives none. */
  async loadAsync(url: string) {
    // Any other address would lead to a page of the app.
    if (!/^https?:/i.test(url)) throw new Error(`Not the address of a file: "${url}"`);
    const { data } = await client.request('GET', await getStoredFileUrl(url), {
      responseType: 'bytes',
    });
    const bytes = data as Uint8Array<ArrayBuffer>;
    return bytes.length > 0 ? bytes : undefined;
  },
};
