/** The gap above the likers and comments of a card. */
export function CardDivider() {
  return <div style={{ height: 6 }} />;
}
