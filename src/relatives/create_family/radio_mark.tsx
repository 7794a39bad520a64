import { AssetIcon } from '../../ui/icons/asset_icon';

interface RadioMarkProps {
  isSelected: boolean;
  size: number;
  /** While it is selected. */
  color: string;
}

/** Shows which one of several is chosen. */
export function RadioMark({ isSelected, size, color }: RadioMarkProps) {
  const asset = isSelected ? 'assets/radio_selected.svg' : 'assets/radio.svg';
  return (
    <AssetIcon
      item={{ asset, package: 'vog_family' }}
      width={size}
      height={size}
      color={isSelected ? color : 'var(--emphasis40)'}
    />
  );
}
