export const VogAvatarUrlHelper = {
  /** The address of the same picture in a small size: the storage gives it in any. */
  resizeAvatarUrl(url: string | undefined, size: number) {
    if (!url) return '';
    const separator = url.indexOf('?') > 0 ? '&' : '?';
    return `${url}${separator}width=${size}&height=${size}&quality=60`;
  },
};
