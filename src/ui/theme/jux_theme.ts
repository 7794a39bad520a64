import { lightTheme } from './tesk_theme_data';

/**
 * The colours, margins and text styles of feeds, comments, video player, photo viewer and user
 * centre. In CSS they have a prefix: `color: var(--jux-emphasis30)`.
 */
export const JUXTheme = {
  ...lightTheme,
  primary: '#2d2eef',
  primaryVariant: '#0b0cd4',
  secondary: '#57edf3',
  underground: '#f6f6f6',
  emphasis80: '#333333',
  emphasis70: '#4c4c4c',
  emphasis60: '#666666',
  emphasis50: '#7f7f7f',
  emphasis40: '#999999',
  emphasis30: '#bbbbbb',
  emphasis20: '#cccccc',
  emphasis5: '#f6f6f6',
  emphasisClick: '#4c5d81',
  blue: '#2196f3',
  textTheme: {
    ...lightTheme.textTheme,
    size19b: lightTheme.textTheme.size19,
    size18: { fontSize: 18, lineHeight: 1.5 },
  },
};
