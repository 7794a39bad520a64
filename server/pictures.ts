import { Program } from './program';
import { Refusal } from './requests';
import { Turns } from './turns';

export interface Size {
  readonly width?: number;
  readonly height?: number;
  readonly quality?: number;
}

export interface Picture {
  readonly type: string;
  readonly content: Buffer;
}

/** Who waits for a picture. Strangers wait as if they were the one whose picture it is. */
export interface Viewer {
  readonly uid: string;
  readonly isStranger?: boolean;
}

/** How long one may take, in milliseconds. */
const time = 3000;

/** How many bytes of made pictures are kept. */
const room = 64 * 1024 * 1024;

const program = new Program('picture_program.js', 60_000);
const turns = new Turns(3);
/** For strangers: nobody who uses the album waits for them. */
const publicTurns = new Turns(3);

/** Pictures will soon come, or be looked at. */
export function expectPictures() {
  program.prepare();
}

/** Small copies of pictures. Those that were asked for lately are kept. */
export class Pictures {
  /** The latest come last. */
  readonly #made = new Map<string, Picture>();
  #bytes = 0;

  /** Upright and never enlarged, when it is the viewer's turn. */
  async resize(path: string, size: Size, signal: AbortSignal, { uid, isStranger }: Viewer) {
    const key = JSON.stringify([path, size]);
    const known = this.#find(key);
    if (known) return known;
    return (isStranger ? publicTurns : turns).take(uid, async () => {
      // Nobody works for those who have left: what waits is bounded by the open connections.
      signal.throwIfAborted();
      return this.#find(key) ?? this.#keep(key, await resize(path, size));
    });
  }

  #find(key: string) {
    const picture = this.#made.get(key);
    if (picture) {
      this.#made.delete(key);
      this.#made.set(key, picture);
    }
    return picture;
  }

  #keep(key: string, picture: Picture) {
    // Two may have made it at once.
    this.#drop(key);
    this.#made.set(key, picture);
    this.#bytes += picture.content.length;
    for (const oldest of this.#made.keys()) {
      if (this.#bytes <= room) break;
      this.#drop(oldest);
    }
    return picture;
  }

  #drop(key: string) {
    this.#bytes -= this.#made.get(key)?.content.length ?? 0;
    this.#made.delete(key);
  }
}

/** The size of a picture as one sees it, upright. */
export function measurePicture(path: string, uid: string) {
  return turns.take(uid, () => program.ask<{ width: number; height: number }>({ path }, time));
}

/** Copies a picture that can't be drawn here, for strangers, and not where and when it was taken. */
export async function copyPicture(path: string, copyPath: string, uid: string) {
  await publicTurns.take(uid, () => program.ask({ path, copyPath }, time));
}

async function resize(path: string, size: Size) {
  const answer = await program.ask<Picture | { isTooLarge: true }>({ path, size }, time);
  if ('isTooLarge' in answer) throw new Refusal(413, 'The picture is too large to be shown');
  return answer;
}
