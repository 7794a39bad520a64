/** The image service gives a stored picture in the size that its address asks for. */
export const MediaUrlHelper = {
  resize(url: string | undefined, { width = -1, height = -1, quality = -1 } = {}) {
    if (!url || url.toLowerCase().endsWith('/default.png')) return url;
    const params = Object.entries({ width, height, quality })
      .map(([name, value]) => (value > 0 ? `&${name}=${value}` : ''))
      .join('');
    return url + (url.includes('?') ? '' : '?') + params;
  },

  smallResize: (url: string | undefined) =>
    MediaUrlHelper.resize(url, { width: 150, quality: 100 }),

  mediumResize: (url: string | undefined) =>
    MediaUrlHelper.resize(url, { width: 540, quality: 100 }),

  originResize: (url: string | undefined) =>
    MediaUrlHelper.resize(url, { width: 1440, quality: 100 }),

  /** Whether the address is that of a picture to show, and not of one that stands for it. */
  checkLegal(url: string | undefined) {
    const address = url?.toLowerCase() ?? '';
    return address.startsWith('http') && !address.endsWith('default.png');
  },
};
