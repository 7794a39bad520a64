import { createContext, type ReactNode, use, useState } from 'react';
import { toFont } from './tesk_text_theme';
import {
  darkTheme,
  isSameTheme,
  lightTheme,
  mergeTheme,
  type TeskThemeData,
} from './tesk_theme_data';

const TeskThemeContext = createContext<TeskThemeData>(lightTheme);

interface TeskThemeProps {
  brightness?: TeskThemeData['brightness'];
  /** What the light theme, or the dark one, has of its own here. */
  light?: Partial<TeskThemeData>;
  dark?: Partial<TeskThemeData>;
  children: ReactNode;
}

/** Gives all below it the light or the dark theme, chosen once. */
export function TeskTheme({ brightness, light, dark, children }: TeskThemeProps) {
  const [data] = useState(() =>
    brightness === 'dark' ? mergeTheme(darkTheme, dark) : mergeTheme(lightTheme, light),
  );
  return <TeskThemeScope data={data}>{children}</TeskThemeScope>;
}

interface MergedTeskThemeProps {
  data: Partial<TeskThemeData>;
  children: ReactNode;
}

/** Gives all below it the theme that is there already, with changes. */
export function MergedTeskTheme({ data, children }: MergedTeskThemeProps) {
  return <TeskThemeScope data={mergeTheme(useTeskTheme(), data)}>{children}</TeskThemeScope>;
}

/** The theme by its values. Most views need only the CSS variables. */
export function useTeskTheme() {
  return use(TeskThemeContext);
}

function TeskThemeScope({ data, children }: { data: TeskThemeData; children: ReactNode }) {
  // An equal theme is no reason to render the views below again.
  const [current, setCurrent] = useState(data);
  if (!isSameTheme(current, data)) setCurrent(data);
  return (
    <TeskThemeContext value={current}>
      <div
        style={{ display: 'contents', colorScheme: current.brightness, ...getVariables(current) }}
      >
        {children}
      </div>
    </TeskThemeContext>
  );
}

/** Each colour and text style as a CSS variable of its name: "--emphasis80", "--size17". */
function getVariables({ textTheme, ...data }: TeskThemeData): Record<string, string> {
  const variables: Record<string, string> = {};
  for (const [name, value] of Object.entries(data)) {
    if (typeof value === 'string') variables[`--${name}`] = value;
  }
  for (const [name, style] of Object.entries(textTheme)) variables[`--${name}`] = toFont(style);
  return variables;
}

// The light theme also holds for what stands outside, and before anything is drawn.
for (const [name, value] of Object.entries(getVariables(lightTheme))) {
  document.documentElement.style.setProperty(name, value);
}
