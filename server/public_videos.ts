import { randomUUID } from 'node:crypto';
import { statSync } from 'node:fs';
import { rename, rm, writeFile } from 'node:fs/promises';
import type { Files } from './files';
import type { MomentFile } from './moment_medias';
import { copyVideo } from './videos';

/**
 * Copies of videos that tell strangers nothing but what one sees and hears. Each is made when somebody
 * first asks for it, and again if it is gone.
 */
export class PublicVideos {
  readonly #files: Files;
  readonly #making = new Map<string, Promise<void>>();

  constructor(files: Files) {
    this.#files = files;
  }

  /** Whether somebody has found out that a video can't be copied whole. */
  isImpossible({ fid }: MomentFile) {
    return this.#getSize(fid) === 0;
  }

  /** Where the copy lies, and its size. */
  async find(file: MomentFile) {
    const { fid } = file;
    if (this.#getSize(fid) === undefined) {
      const making =
        this.#making.get(fid) ?? this.#make(file).finally(() => this.#making.delete(fid));
      this.#making.set(fid, making);
      await making;
    }
    const size = this.#getSize(fid);
    return size ? { path: this.#files.getCopyPath(fid), size } : undefined;
  }

  /** An empty copy says that there can be none. */
  #getSize(fid: string) {
    return statSync(this.#files.getCopyPath(fid), { throwIfNoEntry: false })?.size;
  }

  async #make({ fid, size }: MomentFile) {
    this.#files.checkRoom(size);
    const path = this.#files.getCopyPath(fid);
    const newPath = `${path}.${randomUUID()}`;
    await copyVideo(this.#files.getPath(fid), newPath).catch(() => writeFile(newPath, ''));
    await rename(newPath, path);
    // Its moment may be deleted meanwhile.
    if (!this.#files.get(fid)) await rm(path, { force: true });
  }
}
