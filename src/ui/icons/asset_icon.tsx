import { assetUrl } from '../asset_url';
import styles from './asset_icon.module.css';

/** One drawing among the assets of a package. */
export interface IconItem {
  readonly asset: string;
  readonly package: string;
}

interface AssetIconProps {
  item: IconItem;
  width?: number;
  height?: number;
  /** Any colour of CSS, such as "var(--emphasis80)". Without it the drawing keeps its own colours. */
  color?: string;
  fit?: 'contain' | 'cover';
  alignment?: string;
  /** For an icon that tells something which no text beside it does. */
  semanticsLabel?: string;
}

export function AssetIcon({
  item,
  width = 24,
  height = 24,
  color,
  fit = 'contain',
  alignment = 'center',
  semanticsLabel = '',
}: AssetIconProps) {
  const url = assetUrl(item.asset, item.package);
  if (color === undefined) {
    const style = { width, height, objectFit: fit, objectPosition: alignment };
    return <img className={styles.icon} style={style} src={url} alt={semanticsLabel} />;
  }
  const mask = `url("${url}") ${alignment} / ${fit} no-repeat`;
  return (
    <span
      className={styles.icon}
      // Web views of 2023 know only the older name.
      style={{ width, height, background: color, mask, WebkitMask: mask }}
      role="img"
      aria-label={semanticsLabel}
      aria-hidden={semanticsLabel === ''}
    />
  );
}
