/*
 * Builds the pictures as SVG texts once, when the module loads. Each combines its own shapes with
 * the shared childHead, moved and scaled into place. The keys of the result are the names by which
 * the article picks its pictures and under which they are served.
 */
import { childHead } from '../child_head';

/**
 * The path starts and ends at the origin, with the tip 30 units above it, so a rotation turns the
 * leaf around its base.
 */
const leaf = 'M0 0c-12-7-13-20 0-30 13 10 12 23 0 30Z';

/**
 * Returns the size beside the text, so the article can announce it without parsing the SVG.
 */
function draw(width: number, height: number, content: string) {
  // The viewBox equals the size, so contents are drawn in pixels. Shapes inherit the outline of 5
  // and no fill. Scaling widens lines too, so scaled groups set thinner ones: 2.5 at scale 2 is 5
  // again. The namespace is required, as the picture is served as a document of its own.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
    viewBox="0 0 ${width} ${height}" fill="none" stroke="#2b2b35" stroke-width="5"
    stroke-linecap="round" stroke-linejoin="round">${content}</svg>`;
  return { width, height, svg };
}

/** The pictures of the sample article, and its author. */
export const drawings = {
  window: draw(
    720,
    480,
    `<path fill="#fffac9" stroke="none" d="M0 0h720v480H0z"/>
    <path d="M70 50h250v260H70z" fill="#dad8fb"/>
    <circle cx="240" cy="130" r="34" fill="#ff6e55"/>
    <path d="M70 270c60-50 120-30 160-5 35 20 60 15 90-5v50H70z" fill="#fff11f"/>
    <path d="M195 50v260M70 180h250M50 310h290"/>
    <path d="M70 400h580" stroke="#9da0ad"/>
    <g transform="translate(390 130) scale(4)" stroke-width="1.5">
      <path d="M14 67c1-8 8-11 18-11s17 3 18 11Z" fill="#ffd3ca"/>${childHead}
    </g>`,
  ),
  grass: draw(
    720,
    540,
    `<path fill="#dad8fb" stroke="none" d="M0 0h720v540H0z"/>
    <circle cx="590" cy="110" r="52" fill="#ff6e55"/>
    <path d="M-10 330c130-80 280-70 400-20 120 45 230 30 350-20v260H-10z" fill="#fff11f"/>
    <g transform="translate(210 190) scale(3.6) rotate(-8)" stroke-width="1.6">${childHead}</g>
    <g fill="#fff">
      <path transform="translate(120 470) rotate(-20) scale(2.4)" stroke-width="2.1" d="${leaf}"/>
      <path transform="translate(160 490) rotate(24) scale(2)" stroke-width="2.5" d="${leaf}"/>
      <path transform="translate(580 480) rotate(12) scale(2.6)" stroke-width="1.9" d="${leaf}"/>
    </g>`,
  ),
  album: draw(
    720,
    420,
    `<path fill="#ffd3ca" stroke="none" d="M0 0h720v420H0z"/>
    <path d="M360 90C300 60 180 55 90 75v260c90-20 210-15 270 15 60-30 180-35 270-15V75c-90-20-210-15-270 15Z" fill="#fff"/>
    <path d="M360 90v260"/>
    <path d="M135 120h170v150H135z" fill="#fff5a3"/>
    <path d="M415 120h170v150H415z" fill="#dad8fb"/>
    <path d="M415 240c45-35 80-20 110-5 25 12 40 8 60-5v40H415z" fill="#fff11f"/>
    <circle cx="545" cy="160" r="16" fill="#ff6e55"/>
    <g transform="translate(162 125) scale(1.85)" stroke-width="2.7">${childHead}</g>
    <path d="M150 300h130M430 300h130" stroke="#9da0ad"/>`,
  ),
  author: draw(
    80,
    80,
    `<path fill="#fff11f" stroke="none" d="M0 0h80v80H0z"/>
    <g transform="translate(8 7)" stroke-width="2.8">${childHead}</g>`,
  ),
};
