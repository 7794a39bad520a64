/** How far below the phone's own bar the album shows the children, in pixels. */
const avatarY = 68;

const easing = 'cubic-bezier(0.25, 0.1, 0.25, 0.1)';

/** Has the page go into the children's pictures in the album's head. */
export async function shrink(header: HTMLElement, body: HTMLElement, alignX: number) {
  header.style.visibility = 'hidden';
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  // It is told from its end: the page has come out of the children.
  const timing = {
    duration: isCalm ? 0 : 400,
    direction: 'reverse',
    fill: 'forwards',
  } as const;
  const middle = body.offsetTop + body.offsetHeight / 2;
  const y = `calc(var(--safe-top, 0px) + ${avatarY - middle}px)`;
  const motion = body.animate(
    [
      { transform: `translate(${alignX}px, ${y}) scale(0)`, borderRadius: '80px' },
      { transform: 'translate(0, 0) scale(1)', borderRadius: '0' },
    ],
    { ...timing, easing },
  );
  body.animate([{ opacity: 0, easing }, { opacity: 1, offset: 0.2 }, { opacity: 1 }], timing);
  body.firstElementChild?.animate([{ opacity: 0.5 }, { opacity: 1 }], { ...timing, easing });
  await motion.finished;
}
