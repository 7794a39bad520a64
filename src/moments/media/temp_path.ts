import { device } from '../../platform/device';
import { folders } from '../../platform/folders';

const caches = '/Library/Caches';

/** Where an iPhone keeps its copies of the gallery's files, within the app's container. */
const copies = `${caches}/brennTemp`;

/** What stays of a path when an iPhone moves the app's container, as it does at updates. */
export function tempPathFromFullPath(path: string | undefined) {
  const start = device.isIos ? (path?.indexOf(copies) ?? 0) : 0;
  return start > 0 ? path?.slice(start) : path;
}

/** The whole path again, in the container as it is now. */
export function fullPathFromTempPath(path: string | undefined) {
  if (!device.isIos || !path?.startsWith(copies)) return path;
  return folders.temporary.replace(caches, '') + path;
}
