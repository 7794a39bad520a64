import type { ReactNode } from 'react';
import styles from './no_content_widget.module.css';

interface NoContentWidgetProps {
  icon: ReactNode;
  text: string;
  onTap: () => void;
}

/** Says with an icon why a place is empty. A tap on either does something about it. */
export function NoContentWidget({ icon, text, onTap }: NoContentWidgetProps) {
  return (
    <div className={styles.place}>
      <button type="button" className={styles.content} onClick={onTap}>
        {icon}
        {text}
      </button>
    </div>
  );
}
