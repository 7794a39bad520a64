import { ColorLoader } from './color_loader';
import styles from './loading_button.module.css';

interface LoadingButtonProps {
  btnWidth: number;
  btnHeight: number;
  /** A button that isn't enabled looks pale and does nothing. */
  enable?: boolean;
  btnBgColor?: string;
  btnRadius: number;
  btnText: string;
  btnFontSize: number;
  btnFontColor?: string;
  btnFontWeight?: number;
  /** Shows a spinner in place of the text. Taps count all the same. */
  loading: boolean;
  progressSize: number;
  progressStrokeWidth?: number;
  onButtonClick: () => void;
}

/** A big button that shows that it is working. */
export function LoadingButton({
  btnWidth,
  btnHeight,
  enable = true,
  btnBgColor = 'var(--primary)',
  btnRadius,
  btnText,
  btnFontSize,
  btnFontColor = 'var(--emphasis80)',
  btnFontWeight = 500,
  loading,
  progressSize,
  progressStrokeWidth = 4,
  onButtonClick,
}: LoadingButtonProps) {
  return (
    <button
      type="button"
      className={styles.button}
      style={{
        width: btnWidth,
        minHeight: `max(${btnHeight}px, 1.5em)`,
        borderRadius: `max(${btnRadius}px, 1em)`,
        background: enable ? btnBgColor : fade(btnBgColor, 20),
        color: enable ? btnFontColor : fade(btnFontColor, 30),
        fontSize: `calc(${btnFontSize}px * var(--text-scale, 1))`,
        fontWeight: btnFontWeight,
      }}
      aria-label={btnText}
      aria-busy={loading}
      // A button that is really disabled would keep the tap from what lies around it too.
      aria-disabled={!enable}
      onClick={enable ? onButtonClick : undefined}
    >
      {loading ? (
        <ColorLoader
          size={progressSize}
          strokeWidth={progressStrokeWidth}
          colors={['var(--emphasis80)']}
        />
      ) : (
        btnText
      )}
    </button>
  );
}

function fade(color: string, percent: number) {
  return `color-mix(in srgb, ${color} ${percent}%, transparent)`;
}
