/** Orders by rank, the highest first. Whoever has none, or one that can't be read, comes last. */
export function compareRanks(rank: string | undefined, other: string | undefined) {
  const difference = readRank(other) - readRank(rank);
  if (difference === 0n) return 0;
  return difference > 0n ? 1 : -1;
}

/** Ranks have up to 64 bits, more than a number holds. */
function readRank(rank = '') {
  return /^-?\d+$/.test(rank) ? BigInt(rank) : 0n;
}
