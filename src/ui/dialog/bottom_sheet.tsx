import { type PointerEvent, type ReactNode, useRef } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';
import styles from './bottom_sheet.module.css';

/** How far a finger moves, in pixels, before it pulls and no longer taps. */
const slop = 8;

/** Pixels a millisecond: so fast a pull closes the sheet however short it is. */
const flickSpeed = 0.5;

const springBack = { duration: 200, easing: 'ease-out' };

/** Lies at the bottom edge and follows the finger that pulls it down. */
export function BottomSheet({ children }: { children: ReactNode }) {
  const route = useRoute();
  const pull = useRef<{ startY: number; startTime: number; distance: number }>(null);

  const start = ({ isPrimary, clientY, timeStamp }: PointerEvent) => {
    if (isPrimary) pull.current = { startY: clientY, startTime: timeStamp, distance: 0 };
  };

  const move = (event: PointerEvent<HTMLElement>) => {
    const { isPrimary, buttons, clientY, pointerId, currentTarget } = event;
    const current = pull.current;
    // A mouse may have been let go elsewhere.
    if (!current || !isPrimary || buttons === 0) return;
    const distance = Math.max(clientY - current.startY, 0);
    if (current.distance === 0 && distance < slop) return;
    // From here on it is no tap on what lies under the finger.
    currentTarget.setPointerCapture(pointerId);
    current.distance = distance;
    currentTarget.style.translate = `0 ${distance}px`;
  };

  const end = ({ isPrimary, type, timeStamp, currentTarget }: PointerEvent<HTMLElement>) => {
    const current = pull.current;
    if (!current || !isPrimary) return;
    pull.current = null;
    const { distance, startTime } = current;
    if (distance === 0) return;
    const isFar = distance > currentTarget.offsetHeight / 2;
    const isFlick = distance / (timeStamp - startTime) > flickSpeed;
    if (type === 'pointerup' && (isFar || isFlick)) {
      // It leaves from where the finger has let it go.
      route.close();
    } else {
      currentTarget.style.translate = '';
      currentTarget.animate({ translate: [`0 ${distance}px`, '0'] }, springBack);
    }
  };

  return (
    <section role="dialog" aria-modal="true" className={styles.sheet}>
      <div
        className={styles.content}
        onPointerDown={start}
        onPointerMove={move}
        onPointerUp={end}
        onPointerCancel={end}
      >
        {children}
      </div>
    </section>
  );
}
