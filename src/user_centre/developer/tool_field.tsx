import { AssetIcon } from '../../ui/icons/asset_icon';
import styles from './tool_field.module.css';

interface ToolFieldProps {
  icon: 'wifi' | 'aspect_ratio';
  hint: string;
  /** What is in the field at first. */
  start?: string;
  /** Gets the text when the user has ended it. */
  onSubmit: (text: string) => void;
}

/** A line to type a setting in. */
export function ToolField({ icon, hint, start, onSubmit }: ToolFieldProps) {
  return (
    <label className={styles.field}>
      <AssetIcon item={{ asset: `assets/${icon}.svg`, package: 'user' }} />
      <input
        placeholder={hint}
        aria-label={hint}
        defaultValue={start}
        autoComplete="off"
        enterKeyHint="done"
        onKeyDown={({ key, nativeEvent, currentTarget }) => {
          if (key !== 'Enter' || nativeEvent.isComposing) return;
          onSubmit(currentTarget.value.trim());
          currentTarget.blur();
        }}
      />
    </label>
  );
}
