import type { ReactNode } from 'react';
import styles from './nav_header.module.css';

interface NavHeaderProps {
  height: number;
  left: ReactNode;
  title?: ReactNode;
  /** Unless told it is as wide as the way back, or the title would not be in the middle. */
  right?: ReactNode;
}

/** The head of a page, with its title in the middle between what stands at the sides. */
export function NavHeader({
  height,
  left,
  title,
  right = <span className={styles.right} />,
}: NavHeaderProps) {
  const Title = title ? 'h1' : 'span';
  return (
    <header className={styles.header}>
      <div className={styles.row} style={{ minHeight: height }}>
        {left}
        <Title className={styles.title}>{title}</Title>
        {right}
      </div>
    </header>
  );
}
