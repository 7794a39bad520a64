import type { ReactNode } from 'react';
import { useAppTheme } from '../../ui/theme/app_theme';

interface ThemeImageProps {
  /** For themes that dim pictures. */
  opacity: number;
  children: ReactNode;
}

/** A picture that some themes dim. */
export function ThemeImage({ opacity, children }: ThemeImageProps) {
  const { imageOpacity } = useAppTheme();
  return imageOpacity === 1 ? children : <span style={{ opacity }}>{children}</span>;
}
