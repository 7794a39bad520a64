/** The controls that lie over a video. Without a panel there are none. */
export type PanelType = 'defaultPanel' | 'loadingPanel' | 'verticalPanel';

/** How the picture lies in its box. */
export interface VideoTextureFit {
  /** From -1 at the left and at the top to 1. */
  readonly alignment: { readonly x: number; readonly y: number };
  /** The picture's width by its height, or below 0 its own one. */
  readonly aspectRatio: number;
  /**
   * Scales the picture that fits in whole. Below 0 it is a range: down to -1 the picture covers the
   * box, down to -2 it is as wide, down to -3 as high.
   */
  readonly sizeFactor: number;
}

/** What to play, and how. */
export interface VideoSource {
  /** The address, the path on the phone or the name of the asset. */
  readonly url: string;
  /** "kelo" stands for a media id, which first has to be turned into an address. */
  readonly dataSourceType: 'asset' | 'network' | 'file' | 'kelo';
  /** The one that the asset belongs to. */
  readonly package?: string;
  readonly looping?: boolean;
  readonly mute?: boolean;
  readonly panelType?: PanelType;
  /** Without a fit the picture is shown whole, in the middle. */
  readonly inlineFit?: VideoTextureFit;
  readonly fullScreenFit?: VideoTextureFit;
  /** Whether the playing is counted, as it is by default. */
  readonly needStat?: boolean;
  /** Goes out with what is counted. */
  readonly extra?: Readonly<Record<string, string>>;
  /** Stands above the controls. */
  readonly title?: string;
}
