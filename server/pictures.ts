import sharp from 'sharp';

export interface Size {
  readonly width?: number;
  readonly height?: number;
  readonly quality?: number;
}

interface Picture {
  readonly type: string;
  readonly content: Buffer;
}

/** How many are made at a time. With more, those who read and write files would wait for a thread. */
const limit = 2;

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
  #running = 0;
  readonly #waiting: (() => void)[] = [];

  /** Upright and never enlarged. */
  async resize(path: string, size: Size, signal: AbortSignal) {
    const key = JSON.stringify([path, size]);
    const known = this.#find(key);
    if (known) return known;
    if (this.#running < limit) this.#running += 1;
    else await new Promise<void>((resolve) => this.#waiting.push(resolve));
    try {
      // Nobody works for those who have left: what waits is bounded by the open connections.
      signal.throwIfAborted();
      return this.#find(key) ?? this.#keep(key, await resize(path, size));
    } finally {
      const next = this.#waiting.shift();
      if (next) next();
      else this.#running -= 1;
    }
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
  const { hasAlpha } = await picture.metadata();
  const { data, info } = await picture
    .autoOrient()
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .toFormat(hasAlpha ? 'webp' : 'jpeg', { quality })
    .toBuffer({ resolveWithObject: true });
  return { type: `image/${info.format}`, content: data };
}
