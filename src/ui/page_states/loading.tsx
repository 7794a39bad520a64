import { DelayWidget } from '../widgets/delay_widget';
import styles from './loading.module.css';
import { Spinner } from './spinner';

interface LoadingProps {
  backgroundColor?: string;
  /** The space above the spinner. */
  topSpacing?: number;
}

/** Covers a place while its content is being loaded, and says so if that takes longer. */
export function Loading({ backgroundColor = 'white', topSpacing = 0 }: LoadingProps) {
  return (
    <div className={styles.place} style={{ background: backgroundColor, paddingTop: topSpacing }}>
      <DelayWidget delay={500}>
        <Spinner size={24} strokeWidth={3} color="#b5b5b5" />
        <p className={styles.text}>加载中</p>
      </DelayWidget>
    </div>
  );
}
