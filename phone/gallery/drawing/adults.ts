/*
 * Draws one of four grown-ups with the given pen. The chosen entry of the table draws shoulders,
 * head and hair, then drawAdult puts the same cheeks, eyes and mouth on top. Later shapes cover
 * earlier ones, so the order of the calls matters.
 */
import { coral, lilac, oval, type Pen, white } from './pen';

const dark = '#2b2b35';
const grey = '#e3e4ec';
const shoulders = 'M9 84c0-17 11-25 31-25s31 8 31 25v60H9Z';
const ears = 'M23 36.5a4 4 0 1 0 .5 7.8M57 36.5a4 4 0 1 1-.5 7.8';
const head = oval(40, 38, 36);

/** Grown-ups down to the chest, as on their avatars. Their heads have their middle at (40, 38). */
const adults = {
  mother(pen: Pen) {
    // The hair is one large shape behind the rest: shoulders and face cover its middle, and it
    // shows only around them.
    pen.shape(
      dark,
      'M40 15.5c-15 0-23 9-23 22 0 8-1 14-3 18 6 3 10 3 14 2h24c4 1 8 1 14-2-2-4-3-10-3-18 0-13-8-22-23-22Z',
    );
    pen.shape(coral, shoulders);
    pen.shape(
      white,
      'M57.5 37c.5 12-7 19-17.5 19s-18-7-17.5-19c1-3 2-6 2-9 10 2 21 1 31 0 0 3 1 6 2 9Z',
    );
  },
  father(pen: Pen) {
    pen.shape(lilac, shoulders);
    pen.shape(white, ears);
    pen.shape(white, head);
    pen.shape(
      dark,
      'M21.5 34.5C19 22 27 14.5 40 14.5c4 0 6-2 10-1-1 2 0 2 1 3 6 3 9 9 7.5 18-3-1-5-3-6-7-8 2-17 1-22-2-1 5-4 8-9 9Z',
    );
  },
  grandmother(pen: Pen) {
    pen.shape(lilac, shoulders);
    pen.shape(white, ears);
    pen.shape(white, head);
    // The bun reaches from 6 to 19 in height. The hair drawn next begins at 16.5 and covers its
    // lower edge.
    pen.shape(grey, oval(40, 12.5, 13));
    pen.shape(
      grey,
      'M21.5 35C19.5 24 28 16.5 40 16.5S60.5 24 58.5 35c-8-1-14.5-4.5-18.5-10-4 5.5-10.5 9-18.5 10Z',
    );
    // Both lenses and the bridge between them are one path, drawn as a line so that the eyes show
    // through.
    pen.line(`${oval(33, 38.5, 11.2)}${oval(47, 38.5, 11.2)}M38.8 37.5c.8-.6 1.6-.6 2.4 0`);
  },
  grandfather(pen: Pen) {
    pen.shape('#a9d98b', shoulders);
    pen.shape(white, ears);
    pen.shape(white, head);
    pen.shape(
      grey,
      'M25.5 27c-4-1.5-7.5 2-6 5.5-1.5 2 0 5 2.5 5 2.5-1 3.5-5 3.5-10.5ZM54.5 27c4-1.5 7.5 2 6 5.5 1.5 2 0 5-2.5 5-2.5-1-3.5-5-3.5-10.5Z',
    );
  },
};

export type Adult = keyof typeof adults;

export function drawAdult(pen: Pen, who: Adult) {
  adults[who](pen);
  pen.line('M29 45h1.5M49.5 45h1.5', coral, 3);
  // The lines have next to no length, so their width makes the size of the eyes.
  pen.line('M33.5 38.5v.01M46.5 38.5v.01', dark, 2.7);
  pen.line('M36 46c2.5 2 5.5 2 8 0');
}
