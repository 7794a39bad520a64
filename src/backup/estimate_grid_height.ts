/** About the height of a grid of square medias, with the space below it, on a page with usual margins. */
export function estimateGridHeight(mediaCount: number, columnCount: number) {
  const width = innerWidth - 32;
  return Math.ceil(mediaCount / columnCount) * (width / columnCount + 5);
}
