import { type PointerEvent, type ReactNode, useRef } from 'react';
import { useRoute } from '../../toolkit/navigator/use_route';
import styles from './bottom_sheet.module.css';

/** How far a finger moves, in pixels, before it pulls and no longer taps. */
const slop = 8;

/** So many pixels in the last milliseconds of a pull close the sheet however short it is. */
const flick = { distance: 25, time: 50 };

const springBack = { duration: 200, easing: 'ease-out' };

interface Pull {
  startY: number;
  /** How far the sheet has been pulled, move by move. */
  moves: { distance: number; time: number }[];
}

/** Lies at the bottom edge and follows the finger that pulls it down. */
export function BottomSheet({ label, children }: { label: string; children: ReactNode }) {
  const route = useRoute();
  const pull = useRef<Pull>(null);

  const start = ({ isPrimary, clientY }: PointerEvent) => {
    if (isPrimary) pull.current = { startY: clientY, moves: [] };
  };

  const move = (event: PointerEvent<HTMLElement>) => {
    const { isPrimary, buttons, clientY, timeStamp, pointerId, currentTarget } = event;
    const current = pull.current;
    // A mouse may have been let go elsewhere.
    if (!current || !isPrimary || buttons === 0) return;
    const distance = Math.max(clientY - current.startY, 0);
    if (current.moves.length === 0 && distance < slop) return;
    // From here on it is no tap on what lies under the finger.
    currentTarget.setPointerCapture(pointerId);
    current.moves.push({ distance, time: timeStamp });
    currentTarget.style.translate = `0 ${distance}px`;
  };

  const end = ({ isPrimary, type, timeStamp, currentTarget }: PointerEvent<HTMLElement>) => {
    const current = pull.current;
    if (!current || !isPrimary) return;
    pull.current = null;
    const { moves } = current;
    const distance = moves.at(-1)?.distance ?? 0;
    if (distance === 0) return;
    // Where it was a moment ago. A finger that rests sends no moves.
    const earlier = moves.findLast(({ time }) => timeStamp - time >= flick.time)?.distance ?? 0;
    const isFar = distance > currentTarget.offsetHeight / 2;
    const isFlick = distance - earlier > flick.distance;
    if (type === 'pointerup' && (isFar || isFlick)) {
      // It leaves from where the finger has let it go.
      route.close();
    } else {
      currentTarget.style.translate = '';
      currentTarget.animate({ translate: [`0 ${distance}px`, '0'] }, springBack);
    }
  };

  return (
    <section role="dialog" aria-modal="true" aria-label={label} className={styles.sheet}>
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
