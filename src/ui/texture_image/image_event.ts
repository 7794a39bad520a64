export interface ImageSize {
  readonly width: number;
  readonly height: number;
}

export interface ImageChunkEvent {
  readonly cumulativeBytesLoaded: number;
  readonly expectedTotalBytes: number;
}

/** What the texture component tells of one texture. */
export type ImageEvent =
  | { type: 'initialized'; size: ImageSize; synchronouslyLoaded: boolean }
  | { type: 'imageRepaint'; size: ImageSize }
  | { type: 'imageChunk'; imageChunkEvent: ImageChunkEvent }
  | { type: 'imageError'; errorDescription: string }
  | { type: 'unknown' };

/** The same as it travels. */
type Message = {
  event: string;
  synchronouslyLoaded?: unknown;
  errorDescription: string;
} & Partial<ImageSize> &
  ImageChunkEvent;

export function readImageEvent(message: unknown): ImageEvent {
  const { event, width = 0, height = 0, ...more } = message as Message;
  const size = { width, height };
  switch (event) {
    case 'initialized':
      return { type: 'initialized', size, synchronouslyLoaded: more.synchronouslyLoaded === 1 };
    case 'repainted':
      return { type: 'imageRepaint', size };
    case 'imageChunk': {
      const { cumulativeBytesLoaded, expectedTotalBytes } = more;
      return { type: 'imageChunk', imageChunkEvent: { cumulativeBytesLoaded, expectedTotalBytes } };
    }
    case 'imageError':
      return { type: 'imageError', errorDescription: more.errorDescription };
    default:
      return { type: 'unknown' };
  }
}
