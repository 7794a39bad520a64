import { randomUUID } from 'node:crypto';
import { renameSync, statSync } from 'node:fs';
import { rm, writeFile } from 'node:fs/promises';
import { SharedRuns } from '../src/toolkit/shared_runs';
import type { Files, StoredFile } from './files';
import { copyPicture } from './pictures';
import { UselessFile } from './program';
import { Refusal } from './requests';
import { copyVideo } from './videos';

/**
 * Copies of videos, and of pictures that can't be drawn here. They tell strangers nothing but what one
 * sees and hears. Each is made when somebody first asks for it, and again if it is gone.
 */
export class PublicCopies {
  readonly #files: Files;
  readonly #making = new SharedRuns<string, void>();
  /** How many bytes those will take that wait or are being written. */
  #promised = 0;

  constructor(files: Files) {
    this.#files = files;
  }

  /** Whether somebody has found out that a file can't be copied whole. */
  isImpossible({ fid }: Pick<StoredFile, 'fid'>) {
    return this.#getSize(fid) === 0;
  }

  /** Where the copy lies, and what it is. To make it is the work of whoever has published the file. */
  async find(file: StoredFile, isVideo: boolean, uid: string) {
    const { fid } = file;
    if (this.#getSize(fid) === undefined) {
      await this.#making.run(fid, () => this.#make(file, isVideo, uid));
    }
    const size = this.#getSize(fid);
    if (!size) return undefined;
    return { path: this.#files.getCopyPath(fid), type: isVideo ? 'video/mp4' : 'image/heic', size };
  }

  /** An empty copy says that there can be none. */
  #getSize(fid: string) {
    return statSync(this.#files.getCopyPath(fid), { throwIfNoEntry: false })?.size;
  }

  async #make({ fid, size }: StoredFile, isVideo: boolean, uid: string) {
    this.#files.checkRoom(this.#promised + size);
    this.#promised += size;
    const path = this.#files.getCopyPath(fid);
    const newPath = `${path}.${randomUUID()}`;
    const copy = isVideo ? copyVideo : copyPicture;
    try {
      await copy(this.#files.getPath(fid), newPath, uid).catch((error) => {
        if (!(error instanceof UselessFile)) throw error;
        return writeFile(newPath, '');
      });
      // At once: one that makes way meanwhile would leave an empty copy.
      renameSync(newPath, path);
    } catch {
      // It may have had to make way. The next request tries again.
      await rm(newPath, { force: true });
      throw new Refusal(503, 'The copy could not be made');
    } finally {
      this.#promised -= size;
    }
    // Its moment may be deleted meanwhile.
    if (!this.#files.get(fid)) await rm(path, { force: true });
  }
}
