import { device } from '../../platform/device';
import { copiesFolder, folders } from '../../platform/folders';

/** What stays of a path when an iPhone moves the app's container, as it does at updates. */
export function tempPathFromFullPath(path: string | undefined) {
  const start = device.isIos ? (path?.indexOf(copiesFolder) ?? 0) : 0;
  return start > 0 ? path?.slice(start) : path;
}

/** The whole path again, in the container as it is now. */
export function fullPathFromTempPath(path: string | undefined) {
  if (!device.isIos || !path?.startsWith(copiesFolder)) return path;
  return folders.temporary.replace('/Library/Caches', '') + path;
}
