interface TextStyle {
  /** In pixels, at the usual text size. */
  readonly fontSize: number;
  /** As a multiple of the font size. */
  readonly lineHeight: number;
}

/**
 * The text styles of the app. In CSS each is a whole font, which also sets weight and family:
 * `font: 700 var(--size17)`.
 *
 * What holds text grows with it, also at twice the usual size: by its content, or by a size such as
 * `max(40px, 1.34em)`, which stays the same until the text needs more.
 */
export const teskTextTheme = {
  size24: { fontSize: 24, lineHeight: 1.3 },
  size21: { fontSize: 21, lineHeight: 1.5 },
  size19: { fontSize: 19, lineHeight: 1.5 },
  size17: { fontSize: 17, lineHeight: 1.5 },
  size15: { fontSize: 15, lineHeight: 1.5 },
  size14: { fontSize: 14, lineHeight: 1.5 },
  size14b: { fontSize: 14, lineHeight: 1.5 },
  size12: { fontSize: 12, lineHeight: 1.5 },
  size11: { fontSize: 11, lineHeight: 1.5 },
} satisfies Record<string, TextStyle>;

const fontFamily = 'system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif';

/** Writes a style as the value of CSS's "font". Its size follows the user's text size. */
export function toFont({ fontSize, lineHeight }: TextStyle) {
  return `calc(${fontSize}px * var(--text-scale, 1)) / ${lineHeight} ${fontFamily}`;
}
