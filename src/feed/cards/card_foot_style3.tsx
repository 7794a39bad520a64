import { FootIconButtonStyle2, type FootIconInfo } from './foot_icon_button_style2';

/** The buttons below a card, side by side. */
export function CardFootStyle3({ infos }: { infos: readonly FootIconInfo[] }) {
  return (
    <div style={{ display: 'flex', minHeight: 40 }}>
      {infos.map((info) => (
        <FootIconButtonStyle2 key={info.rightText} info={info} />
      ))}
    </div>
  );
}
