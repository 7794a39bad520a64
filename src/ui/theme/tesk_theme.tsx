import { createContext, type ReactNode, use, useState } from 'react';
import { JUXTheme } from './jux_theme';
import {
  darkTheme,
  isSameTheme,
  lightTheme,
  mergeTheme,
  type TeskThemeData,
} from './tesk_theme_data';
import { getVariables } from './theme_variables';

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

// The light theme also holds for what stands outside, and before anything is drawn. The feed's theme
// holds beside it, as views of both lie in one another.
const variables = { ...getVariables(lightTheme), ...getVariables(JUXTheme, 'jux-') };
for (const [name, value] of Object.entries(variables)) {
  document.documentElement.style.setProperty(name, value);
}
