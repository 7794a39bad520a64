/** How wide the grid's tiles are drawn, in pixels, by the number of its columns. */
export const imageScaleSize = { big1: 700, normal2: 500, small9: 350 };

export function getTileSize(columnCount: number) {
  if (columnCount === 1) return imageScaleSize.big1;
  return columnCount === 2 ? imageScaleSize.normal2 : imageScaleSize.small9;
}
