/** Where the texture component finds a picture. */
export type DataSource = {
  /** The size to decode it to. */
  targetWidth?: number;
  targetHeight?: number;
  /** An index in the list of blend modes that the phones' toolkits share. */
  blendMode: number;
} & (
  | { type: 'asset'; asset: string; package?: string }
  /** Something that a page can load as it is, so not yet the address of a stored file. */
  | { type: 'network'; uri: string; headers?: Record<string, string> }
  /** One of the phone's files: "file://" and its path. */
  | { type: 'file'; uri: string }
  | { type: 'thumb'; uri: string; id: string; mediaType: number; orientation: number }
);

export type DataSourceType = DataSource['type'];

/** The blend mode that colours a picture in its own shape. */
export const sourceIn = 5;
