import type { PhotoProvider } from './gallery_config';

interface Loading {
  /** Gives the loading up: the browser loads only a few files at a time. */
  readonly signal?: AbortSignal;
  /** Hears when the server is asked, and of each piece that arrives. */
  readonly onPiece?: () => void;
  /** How many pixels the shorter side of what the phone serves has to have. */
  readonly size?: number;
}

/** Gives the whole file of a photo. One that the host serves isn't loaded for it. */
export async function loadPhoto(provider: PhotoProvider, { signal, onPiece, size }: Loading = {}) {
  const source = await provider.open(size);
  signal?.throwIfAborted();
  if (typeof source !== 'string') return source;
  onPiece?.();
  const response = await fetch(source, { signal });
  if (!response.ok) throw new Error(`The server answers ${response.status}`);
  const pieces = new TransformStream<Uint8Array, Uint8Array>({
    transform(piece, output) {
      onPiece?.();
      output.enqueue(piece);
    },
  });
  const { headers } = response;
  return new Response(response.body?.pipeThrough(pieces), { headers }).blob();
}
