import sharp from 'sharp';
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

/** How many are made at a time. With more, those who read and write files would wait for a thread. */
const places = 3;

/** How many seconds one may take. */
const seconds = 3;

/** What can't be read in parts takes four bytes of memory for each. */
const maxPixels = 100_000_000;

/** How many bytes of made pictures are kept. */
const room = 64 * 1024 * 1024;

// What was made is kept here, and an SVG picture is nothing for this server to draw.
sharp.cache(false);
sharp.block({ operation: ['VipsForeignLoadSvg'] });

/** Small copies of pictures. Those that were asked for lately are kept. */
export class Pictures {
  /** The latest come last. */
  readonly #made = new Map<string, Picture>();
  #bytes = 0;
  readonly #turns = new Turns(places);

  /** Upright and never enlarged. Strangers, who have no account, wait as one. */
  async resize(path: string, size: Size, signal: AbortSignal, uid: string) {
    const key = JSON.stringify([path, size]);
    const known = this.#find(key);
    if (known) return known;
    return this.#turns.take(uid, async () => {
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

async function resize(path: string, { width, height, quality = 80 }: Size) {
  // Phones save damaged pictures too, and show as much of them as there is.
  const picture = sharp(path, { failOn: 'none' });
  const { hasAlpha, format, isProgressive, ...full } = await picture.metadata();
  const isInParts = format === 'jpeg' && !isProgressive;
  if (!isInParts && full.width * full.height > maxPixels) {
    throw new Refusal(413, 'The picture is too large to be shown');
  }
  const { data, info } = await picture
    .timeout({ seconds })
    .autoOrient()
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .toFormat(hasAlpha ? 'webp' : 'jpeg', { quality })
    .toBuffer({ resolveWithObject: true });
  return { type: `image/${info.format}`, content: data };
}
