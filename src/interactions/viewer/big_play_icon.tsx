import { AssetIcon } from '../../ui/icons/asset_icon';

/** Lies on a video of the viewer that doesn't play. */
export function BigPlayIcon() {
  return (
    <AssetIcon
      item={{ asset: 'assets/playBig.svg', package: 'scan_detect' }}
      width={64}
      height={64}
    />
  );
}
