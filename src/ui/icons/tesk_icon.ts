/*
 * Gives the drawings of `tesk_theme` names to be used in code, and `AssetIcon` a name to go with
 * them.
 */
import { AssetIcon, type IconItem } from './asset_icon';

/** The icons of the app's own pages. */
export const TeskIcons = {
  arrowback: teskIcon('arrowback'),
  arrowForward: teskIcon('arrowForward'),
  close: teskIcon('close'),
  search: teskIcon('search'),
  about: teskIcon('about'),
  myBaby: teskIcon('myBaby'),
  parentGroup: teskIcon('parentGroup'),
  settings: teskIcon('setting'),
};

export const TeskIcon = AssetIcon;

/**
 * Takes the name of the file, not the key: `settings` is drawn from setting.svg.
 */
function teskIcon(name: string): IconItem {
  return { asset: `assets/tesk_icons/${name}.svg`, package: 'tesk_theme' };
}
