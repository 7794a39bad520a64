/*
 * Gives the drawings of `jux_theme` names to be used in code. The table is filled while the module
 * loads, above the function that it calls, which works because function declarations are hoisted.
 */
import { AssetIcon, type IconItem } from './asset_icon';

/** The icons of the video player, the photo viewer and the comments. */
export const JUXIcons = {
  arrowback: juxIcon('arrowback'),
  close: juxIcon('close'),
  download: juxIcon('download'),
  emoji: juxIcon('emoji'),
  emojiDelete: juxIcon('emojiDelete'),
  keyboard: juxIcon('keyboard'),
  largeScreen: juxIcon('largeScreen'),
  more: juxIcon('more'),
  play: juxIcon('play'),
  playFilled: juxIcon('playFilled'),
  refresh: juxIcon('refresh'),
  smallScreen: juxIcon('smallScreen'),
  stopFilled: juxIcon('stopFilled'),
  thumbup: juxIcon('thumbup'),
  thumbuped: juxIcon('thumbuped'),
};

export const JUXIcon = AssetIcon;

/**
 * The name has to match the file, also in upper and lower case: "thumbup" gives
 * assets/jux_icons/thumbup.svg.
 */
function juxIcon(name: string): IconItem {
  return { asset: `assets/jux_icons/${name}.svg`, package: 'jux_theme' };
}
