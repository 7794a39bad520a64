import { setting } from '../../platform/setting';
import { isStored } from '../../shell/network/addresses';

/** The second image service takes the size of a picture in the query. */
export const ZQPALImageProcessor = {
  process(url: string, { width = 0, height = 0 }) {
    if (!isStored(url, setting('VITE_SECOND_IMAGE_CDN_HOSTS'))) return url;
    const address = new URL(url);
    if (width > 0) address.searchParams.set('width', String(width));
    if (height > 0) address.searchParams.set('height', String(height));
    return address.href;
  },
};
