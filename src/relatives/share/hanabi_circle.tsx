import { useEffect, useRef } from 'react';
import styles from './hanabi_circle.module.css';

const dotCount = 12;
const maxDotSize = 3;
const colors = ['#2196f3', '#ff5722', '#00bcd4', '#cddc39', '#ffec55', '#4caf50', '#ffeb3b'];

interface HanabiCircleProps {
  /** The side of the square that it fills. */
  size: number;
  /** Both in milliseconds. */
  duration: number;
  delay: number;
}

/** A small firework: a ring of dots that opens fast, then slows down and goes out. */
export function HanabiCircle({ size, duration, delay }: HanabiCircleProps) {
  const ring = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const radius = size / 2 - 2 * maxDotSize;
    for (const [index, dot] of [...(ring.current?.children ?? [])].entries()) {
      const place = (offset: number, distance: number, scale: number) => ({
        offset,
        transform: `rotate(${(index * 360) / dotCount}deg) translateX(${distance * radius}px) scale(${scale})`,
      });
      const frames = [place(0, 0, 1), place(0.3, 0.8, 1), place(0.7, 0.914, 1), place(1, 1, 0)];
      dot.animate(frames, {
        delay: delay + 0.1 * duration,
        duration: 0.9 * duration,
        easing: 'cubic-bezier(0.333, 0.667, 0.667, 1)',
      });
    }
  }, [size, duration, delay]);

  return (
    <div ref={ring} className={styles.ring} style={{ width: size, height: size }}>
      {Array.from({ length: dotCount }, (_, index) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          key={index}
          className={styles.dot}
          style={{ width: 2 * maxDotSize, background: colors[index % colors.length] }}
        />
      ))}
    </div>
  );
}
