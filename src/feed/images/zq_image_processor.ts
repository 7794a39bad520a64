import { setting } from '../../platform/setting';
import { isStored } from '../../shell/network/addresses';

interface Changes {
  /** In pixels of the page. */
  width?: number;
  height?: number;
  /** Whether the picture fills that size, or is no larger than it. */
  crop?: boolean;
  /** By how many degrees it is turned. */
  angle?: number;
  /** In percent. */
  quality?: number;
  format?: string;
}

/** The main image service takes what it shall do with a picture at the end of the path. */
export const ZQImageProcessor = {
  isProcessUrl: (url: string) => isStored(url, setting('VITE_IMAGE_CDN_HOSTS')),

  process(url: string, changes: Changes = {}) {
    if (!ZQImageProcessor.isProcessUrl(url)) return url;
    const { crop = true, angle = 0, quality = 0, format = '' } = changes;
    const width = toScreenPixels(changes.width);
    const height = toScreenPixels(changes.height);

    const steps: string[] = [];
    if (crop) steps.push(`6,,${width}x${height},`);
    else if (width > 0 || height > 0) steps.push(`3,${width || ''}x${height || ''},`);
    if (angle > 0) steps.push(`7,${angle}`);
    if (steps.length > 0 || quality > 0 || format) steps.unshift(`,${quality || ''},${format}`);

    const address = new URL(url);
    address.pathname = [address.pathname, ...steps].join(';');
    return address.href;
  },
};

const toScreenPixels = (size = 0) => Math.floor(size * devicePixelRatio);
