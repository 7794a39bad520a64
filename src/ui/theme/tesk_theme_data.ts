/*
 * Holds the light and the dark theme as objects of one shape, with the functions that change and
 * compare them. The type comes from the light theme, so a key added there must also be given to
 * the dark one before the code compiles. Both share the same black and white, measures and text
 * styles, which therefore don't depend on the brightness. Merging makes a new object each time, so
 * whether a theme has changed is told by its values, not by its identity.
 */
import { teskTextTheme } from './tesk_text_theme';

/** Black and white by their opacity in percent. */
const blackAndWhite = {
  black: '#000000',
  black90: '#000000e6',
  black80: '#000000cc',
  black70: '#000000b3',
  black60: '#00000099',
  black50: '#00000080',
  black40: '#00000066',
  black30: '#0000004d',
  black20: '#00000033',
  black10: '#0000001a',
  black5: '#0000000d',
  white: '#ffffff',
  white90: '#ffffffe6',
  white80: '#ffffffcc',
  white70: '#ffffffb3',
  white60: '#ffffff99',
  white50: '#ffffff80',
  white40: '#ffffff66',
  white30: '#ffffff4d',
  white20: '#ffffff33',
  white10: '#ffffff1a',
  white5: '#ffffff0d',
};

/**
 * These are numbers, and `getVariables` takes only strings and text styles, so they don't become
 * CSS variables: views read them from the theme's values.
 */
const measures = {
  sideMargin: 16,
  componentMargin1: 16,
  componentMargin2: 12,
  componentMargin3: 8,
  componentMargin4: 4,
  gridMargin: 4,
};

/** What a view finds where no `TeskTheme` is around it. */
export const lightTheme = {
  brightness: 'light' as 'light' | 'dark',
  primary: '#fff11f',
  primaryVariant: '#ffde1d',
  secondary: '#ff6e55',
  background: '#ffffff',
  bar: '#ffffff',
  surface: '#ffffff',
  underground: '#f4f6f8',
  emphasis: '#111111',
  emphasis90: '#222222',
  emphasis80: '#2b2b35',
  emphasis70: '#42424d',
  emphasis60: '#636470',
  emphasis50: '#767686',
  emphasis40: '#9da0ad',
  emphasis30: '#b8bac9',
  emphasis20: '#d0d1d9',
  emphasis10: '#eeeeee',
  emphasis5: '#f7f9fb',
  emphasisClick: '#4f699f',
  red: '#f44336',
  orange: '#ff5722',
  yellow: '#ffc107',
  lemon: '#cddc39',
  green: '#4caf50',
  cyan: '#00bcd4',
  blue: '#2276f2',
  purple: '#673ab7',
  pink: '#e91e63',
  ...blackAndWhite,
  ...measures,
  opacity: 1,
  textTheme: teskTextTheme,
};

/** The named colours, margins and text styles of the app's own pages. */
export type TeskThemeData = Readonly<typeof lightTheme>;

export const darkTheme: TeskThemeData = {
  brightness: 'dark',
  primary: '#fff11f',
  primaryVariant: '#3435e2',
  secondary: '#4bd2d7',
  background: '#000000',
  bar: '#000000',
  surface: '#222222',
  underground: '#111111',
  emphasis: '#ffffff',
  emphasis90: '#ffffff',
  emphasis80: '#ffffff',
  emphasis70: '#bbbbbb',
  emphasis60: '#999999',
  emphasis50: '#7f7f7f',
  emphasis40: '#666666',
  emphasis30: '#555555',
  emphasis20: '#4c4c4c',
  emphasis10: '#333333',
  emphasis5: '#111111',
  emphasisClick: '#535a68',
  red: '#e53935',
  orange: '#f4511e',
  yellow: '#ffb300',
  lemon: '#c0ca33',
  green: '#43a047',
  cyan: '#00acc1',
  blue: '#1e88e5',
  purple: '#5e35b1',
  pink: '#d81b60',
  ...blackAndWhite,
  ...measures,
  opacity: 0.5,
  textTheme: teskTextTheme,
};

/** The theme with other values where the changes name them. */
export function mergeTheme(data: TeskThemeData, changes: Partial<TeskThemeData> = {}) {
  // Spreading an undefined value would overwrite the one in the theme, so `{ background: undefined
  // }` must be filtered out to leave the background as it was.
  const given = Object.entries(changes).filter(([, value]) => value !== undefined);
  const merged: TeskThemeData = { ...data, ...Object.fromEntries(given) };
  // The opacity is kept from 0 to 1 whichever side it came from: 1.7 becomes 1 and -0.2 becomes 0.
  return { ...merged, opacity: Math.min(Math.max(merged.opacity, 0), 1) };
}

/**
 * Compares one level deep. `textTheme` is an object and so equal only by identity: a copy with the
 * same styles counts as another theme and renders the views that read it again.
 */
export function isSameTheme(a: TeskThemeData, b: TeskThemeData) {
  return Object.entries(a).every(([name, value]) => value === b[name as keyof TeskThemeData]);
}
