import { createContext, type ReactNode, use } from 'react';
import { getVariables } from './theme_variables';

/** The colours and measures of the article page. */
export const lightAppTheme = {
  mode: 0,
  color1: '#ffffff',
  color2: '#ffffff',
  color3: '#000000',
  color4: '#333333',
  color5: '#555555',
  color6: '#666666',
  color7: '#999999',
  color8: '#bbbbbb',
  color9: '#eeeeee',
  color10: '#ffffff',
  color11: '#f6f6f6',
  color12: '#ffffff',
  color13: '#2696ff',
  color14: '#2696ff',
  color15: '#ffa139',
  color16: '#ffc63f',
  color17: '#ff1848',
  color18: '#f7534f',
  color19: '#fa6425',
  metric1: 10,
  metric2: 10,
  metric3: 12,
  metric4: 16,
  metric5: 14,
  metric6: 22,
  metric7: 16,
  metric8: 24,
  metric9: 18,
  metric10: 24,
  metric11: 20,
  metric12: 28,
  metric13: 25,
  metric14: 36,
  /** Other than 1 it dims pictures, each to an opacity of its own. */
  imageOpacity: 1,
  get themeColor() {
    return this.color13;
  },
  get gray10() {
    return this.color9;
  },
  get gray25() {
    return this.color8;
  },
  get darkWhite() {
    return this.color2;
  },
};

export type AppThemeData = Readonly<typeof lightAppTheme>;

const AppThemeContext = createContext<AppThemeData>(lightAppTheme);

interface AppThemeProps {
  data?: AppThemeData;
  children: ReactNode;
}

/** Gives all below it the theme of articles, in CSS as `var(--article-themeColor)`. */
export function AppTheme({ data = lightAppTheme, children }: AppThemeProps) {
  return (
    <AppThemeContext value={data}>
      <div style={{ display: 'contents', ...getVariables(data, 'article-') }}>{children}</div>
    </AppThemeContext>
  );
}

/** The theme of articles by its values. Most views need only the CSS variables. */
export function useAppTheme() {
  return use(AppThemeContext);
}
