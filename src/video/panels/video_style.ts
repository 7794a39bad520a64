import type { CSSProperties, ReactNode } from 'react';

/** How a host wants the panels to look. What it leaves out is as usual. Sizes are pixels. */
export interface VideoStyle {
  readonly topBarStyle?: VideoTopBarStyle;
  readonly centerWidgetStyle?: CenterWidgetStyle;
  readonly bottomBarStyle?: VideoBottomBarStyle;
}

/** The bar with the title, above an inline video. */
interface VideoTopBarStyle {
  readonly showTitle?: boolean;
  readonly titleStyle?: CSSProperties;
}

/** The button in the middle of an inline video. */
export interface CenterWidgetStyle {
  readonly visible?: boolean;
  /** Shown while the video is paused, and while it plays. Null shows nothing. */
  readonly play?: ReactNode;
  readonly pause?: ReactNode;
  readonly iconSize?: number;
}

export interface VideoBottomBarStyle {
  /** The vertical bar is for upright videos: it plays and pauses, but has no full screen. */
  readonly barType?: 'defaultBar' | 'verticalBar';
  readonly height?: number;
  readonly padding?: CSSProperties['padding'];
  /** How far the shades above and below the video reach. */
  readonly shadeHeight?: number;
  /** 0 leaves the vertical bar without its button. */
  readonly playButton?: number;
  readonly progressStyle?: VideoProgressStyle;
}

/** The seek bar. */
export interface VideoProgressStyle {
  readonly sliderColors?: SliderColors;
  readonly trackHeight?: number;
  readonly trackRadius?: number;
  /** The cursor while a finger is on the bar. At other times it is 2 smaller. */
  readonly cursorInnerRadius?: number;
}

/** Any colours of CSS. */
interface SliderColors {
  readonly playedColor?: string;
  readonly bufferedColor?: string;
  readonly cursorColor?: string;
  readonly baselineColor?: string;
}
