import { toFont } from './tesk_text_theme';

interface Theme {
  readonly [name: string]: unknown;
  readonly textTheme?: Readonly<Record<string, Parameters<typeof toFont>[0]>>;
}

/**
 * Each colour and text style of a theme as a CSS variable of its name: "--emphasis80", "--size17".
 * Themes that hold side by side have a prefix of their own.
 */
export function getVariables({ textTheme = {}, ...data }: Theme, prefix = '') {
  const variables: Record<string, string> = {};
  for (const [name, value] of Object.entries(data)) {
    if (typeof value === 'string') variables[`--${prefix}${name}`] = value;
  }
  for (const [name, style] of Object.entries(textTheme)) {
    variables[`--${prefix}${name}`] = toFont(style);
  }
  return variables;
}
