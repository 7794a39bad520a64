import { files } from '../../platform/files';
import { folders } from '../../platform/folders';
import { assetUrl } from '../../ui/asset_url';

/** Copies an asset to the phone's temporary files, unless it is there, and gives its path. */
export async function copyFileToLocal(asset: string, packageName: string, fileName: string) {
  const path = `${folders.temporary}/${fileName}`;
  const isThere = await files.open(path).then(
    () => true,
    () => false,
  );
  if (isThere) return path;
  const response = await fetch(assetUrl(asset, packageName));
  if (!response.ok) throw new Error(`"${asset}" can't be loaded: ${response.status}`);
  // A file has its name only once it is whole.
  await files.write(path, await response.blob());
  return path;
}
