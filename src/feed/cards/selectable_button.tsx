import { AssetIcon } from '../../ui/icons/asset_icon';

interface SelectableButtonProps {
  iconPath: string;
  /** The package of both icons. */
  package: string;
  selected: boolean;
  selectedIconPath?: string;
}

/** An icon that may look different while it is selected. */
export function SelectableButton({ iconPath, selected, ...props }: SelectableButtonProps) {
  const asset = (selected && props.selectedIconPath) || iconPath;
  return <AssetIcon item={{ asset, package: props.package }} />;
}
