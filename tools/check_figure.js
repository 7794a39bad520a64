/**
 * Prints a figure beside the most that it may be. Above that the command fails in the end.
 * @param {number} value
 * @param {number} goal
 * @param {string} meaning begins with the unit
 */
export function checkFigure(value, goal, meaning) {
  const isReached = value <= goal;
  const figure = value.toFixed(1).padStart(9);
  console.info(`${figure}  ${meaning}; at most ${goal}${isReached ? '' : ': MISSED'}`);
  if (!isReached) process.exitCode = 1;
}
