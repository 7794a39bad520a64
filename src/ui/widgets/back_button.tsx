import { TeskIcon, TeskIcons } from '../icons/tesk_icon';
import styles from './back_button.module.css';

interface BackButtonProps {
  onTap: () => void;
  color?: string;
}

/** The way back, at the left of a page's head. */
export function BackButton({ onTap, color = 'var(--black)' }: BackButtonProps) {
  return (
    <button type="button" className={styles.button} aria-label="返回" onClick={onTap}>
      <TeskIcon item={TeskIcons.arrowback} color={color} />
    </button>
  );
}
