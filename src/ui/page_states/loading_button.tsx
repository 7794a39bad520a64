import { ColorLoader } from './color_loader';
import styles from './loading_button.module.css';

interface LoadingButtonProps {
  btnWidth: number;
  btnHeight: number;
  /** A button that isn't enabled looks pale and does nothing. */
  enable: boolean;
  btnBgColor: string;
  btnRadius: number;
  btnText: string;
  btnFontSize: number;
  btnFontColor: string;
  btnFontWeight: number;
  /** Shows a spinner in place of the text. Taps count all the same. */
  loading: boolean;
  progressSize: number;
  progressStrokeWidth: number;
  onButtonClick: () => void;
}

/** A big button that shows that it is working. */
export function LoadingButton(props: LoadingButtonProps) {
  const { enable, loading } = props;
  return (
    <button
      type="button"
      className={styles.button}
      style={{
        width: props.btnWidth,
        height: props.btnHeight,
        borderRadius: props.btnRadius,
        background: fade(props.btnBgColor, enable ? 100 : 20),
        color: fade(props.btnFontColor, enable ? 100 : 30),
        fontSize: `calc(${props.btnFontSize}px * var(--text-scale, 1))`,
        fontWeight: props.btnFontWeight,
      }}
      aria-label={props.btnText}
      aria-busy={loading}
      // A button that is really disabled would keep the tap from what lies around it too.
      aria-disabled={!enable}
      onClick={enable ? props.onButtonClick : undefined}
    >
      {loading ? (
        <ColorLoader
          size={props.progressSize}
          strokeWidth={props.progressStrokeWidth}
          colors={['var(--emphasis80)']}
        />
      ) : (
        props.btnText
      )}
    </button>
  );
}

function fade(color: string, percent: number) {
  return `color-mix(in srgb, ${color} ${percent}%, transparent)`;
}
