import { files } from '../../src/platform/files';

/** The file with that path, made now if it isn't there yet. */
export function openOrMake(path: string, make: () => Promise<Blob>): Promise<File> {
  return oneAtATime(path, async () => {
    try {
      return await files.open(path);
    } catch {
      await files.write(path, await make());
      return files.open(path);
    }
  });
}

/**
 * Makes one file for the uploads after the other. Those of them that still wait keep nobody from
 * making the same file first.
 */
export const makeForUpload = <Made>(make: () => Promise<Made>) =>
  navigator.locks.request('make for an upload', make);

/** Deletes the file, also if it is only just being made. */
export const deleteMade = (path: string) => oneAtATime(path, () => files.delete(path));

/** Also among several tabs of the phone: who has opened a file can't read it once it is replaced. */
function oneAtATime<Result>(path: string, step: () => Promise<Result>) {
  return navigator.locks.request(`make ${path}`, step);
}
