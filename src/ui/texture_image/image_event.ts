import type { TextureEvent } from '../../platform/host_api/page_channels';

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

/** Reads what travels. */
export function readImageEvent(message: TextureEvent): ImageEvent {
  switch (message.event) {
    case 'initialized': {
      const { width, height, synchronouslyLoaded } = message;
      const size = { width, height };
      return { type: 'initialized', size, synchronouslyLoaded: synchronouslyLoaded === 1 };
    }
    case 'repainted': {
      const { width, height } = message;
      return { type: 'imageRepaint', size: { width, height } };
    }
    case 'imageChunk': {
      const { cumulativeBytesLoaded, expectedTotalBytes } = message;
      return { type: 'imageChunk', imageChunkEvent: { cumulativeBytesLoaded, expectedTotalBytes } };
    }
    case 'imageError':
      return { type: 'imageError', errorDescription: message.errorDescription };
    default:
      return { type: 'unknown' };
  }
}
