import { AssetIcon } from '../../ui/icons/asset_icon';
import { CircleProgress } from './circle_progress';

interface UploadStateIconProps {
  /** That of an upload: 0 created, 1 started, 2 and 3 uploaded, -1 failed. */
  state: number;
  /** Percent. */
  progress: number;
  /** Whether a cloud stands for all that has not failed. */
  showCloudIcon: boolean;
}

/** Tells on a tile how far the backup of its media is. */
export function UploadStateIcon({ state, progress, showCloudIcon }: UploadStateIconProps) {
  if (state === -1) return <StateIcon name="wrong" />;
  if (![0, 1, 2, 3].includes(state)) return null;
  if (showCloudIcon) return <StateIcon name="icloud" />;
  if (state === 1) return <CircleProgress progress={progress} />;
  return state === 3 ? null : <StateIcon name="time" color="white" />;
}

function StateIcon({ name, color }: { name: string; color?: string }) {
  const item = { asset: `assets/${name}.svg`, package: 'scan_detect' };
  return <AssetIcon item={item} width={18} height={18} color={color} />;
}
