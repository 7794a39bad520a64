/**
 * Tells the season of a date by its month in UTC, as in the northern half of the world.
 */
const seasons = ['winter', 'spring', 'summer', 'autumn'] as const;

export type Season = (typeof seasons)[number];

/** Winter begins with December. */
export function getSeason(date: number): Season {
  const month = new Date(date).getUTCMonth();
  // Moves December to the front: its month 11 becomes 0 and so winter, while June, 5, becomes 6
  // and so summer. An invalid date gives winter.
  return seasons[Math.floor(((month + 1) % 12) / 3)] ?? 'winter';
}
