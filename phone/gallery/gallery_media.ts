import type { MediaType } from '../../src/platform/host_api/gallery_channel';

/** A photo or video of the phone, as its gallery knows it without opening the file. */
export interface GalleryMedia {
  readonly id: number;
  /** Where its file lies. */
  readonly path: string;
  readonly mediaType: MediaType;
  readonly mimeType: string;
  /** Both of the upright picture. */
  readonly width: number;
  readonly height: number;
  readonly dateTaken: number;
  readonly dateAdded: number;
  readonly dateModified: number;
  /** Of a video, in milliseconds. */
  readonly duration?: number | undefined;
  /** How far the file's picture is turned, in degrees. */
  readonly orientation?: number | undefined;
  readonly latitude?: number | undefined;
  readonly longitude?: number | undefined;
  /** How surely it shows a child, from 0 to 1. */
  readonly babyProbability: number;
  /** What to draw. A file from outside has none. */
  readonly motif?: Motif;
}

export interface Motif {
  readonly place: Place;
  /** A seed: pictures of one outing share the light and the clothes. */
  readonly outing: number;
  /** A seed: who is where. */
  readonly scene: number;
  /** How far its movement is: 2π is a full round. */
  readonly moment: number;
}

export type Place =
  | 'meadow'
  | 'playground'
  | 'beach'
  | 'rain'
  | 'snow'
  | 'home'
  | 'birthday'
  | 'bath'
  | 'bed'
  | 'mountains'
  | 'lake'
  | 'city'
  | 'cat'
  | 'dog'
  | 'screenshot';

/** What an iPhone calls it by: a text that begins with its number. */
export const getLocalIdentifier = ({ id }: GalleryMedia) => `${id}/L0/001`;

/** The size of the whole picture when no side may be longer than that. It is never enlarged. */
export function fitInto({ width, height }: GalleryMedia, longestSide: number) {
  const scale = Math.min(1, longestSide / Math.max(width, height));
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}
