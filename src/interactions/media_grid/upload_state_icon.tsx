import { UploadState } from '../../platform/host_api/upload_channel';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { CircleProgress } from './circle_progress';

interface UploadStateIconProps {
  /** An `UploadState`. */
  state: number;
  /** Percent. */
  progress: number;
  /** Whether a cloud stands for all that has not failed. */
  showCloudIcon: boolean;
}

const knownStates: readonly number[] = Object.values(UploadState);

/** Tells on a tile how far the backup of its media is. */
export function UploadStateIcon({ state, progress, showCloudIcon }: UploadStateIconProps) {
  if (!knownStates.includes(state)) return null;
  if (state === UploadState.Failed) return <StateIcon name="wrong" />;
  if (showCloudIcon) return <StateIcon name="icloud" />;
  if (state === UploadState.Started) return <CircleProgress progress={progress} />;
  return state === UploadState.Uploaded ? null : <StateIcon name="time" color="white" />;
}

function StateIcon({ name, color }: { name: string; color?: string }) {
  const item = { asset: `assets/${name}.svg`, package: 'scan_detect' };
  return <AssetIcon item={item} width={18} height={18} color={color} />;
}
