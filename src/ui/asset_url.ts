/**
 * Where a picture lies, in the app's own assets or in those of a package. Our pictures are drawings:
 * one that is asked for as PNG is there as SVG.
 */
export function assetUrl(path: string, packageName?: string) {
  const folder = packageName ? `/packages/${packageName}` : '';
  return `${folder}/${path.replace(/\.png$/, '.svg')}`;
}
