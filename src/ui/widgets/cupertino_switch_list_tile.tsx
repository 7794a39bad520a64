import { type ReactNode, useEffect, useRef } from 'react';
import styles from './cupertino_switch_list_tile.module.css';

interface CupertinoSwitchListTileProps {
  value: boolean;
  /** Gets what the user wants. The switch itself moves only with the value. */
  onChanged?: (value: boolean) => void;
  activeColor: string;
  title: ReactNode;
  subTitle?: ReactNode;
  leading?: ReactNode;
}

/** A row with a switch, which a tap anywhere on the row turns. */
export function CupertinoSwitchListTile(props: CupertinoSwitchListTileProps) {
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (!input.current) return;
    const channels = getComputedStyle(input.current).color.match(/\d+/g);
    console.info(`Active color: ${channels?.slice(0, 3).join(' ')}`);
  });

  return (
    <label className={styles.tile}>
      {props.leading}
      <span className={styles.texts}>
        {props.title}
        {props.subTitle}
      </span>
      <input
        ref={input}
        type="checkbox"
        // biome-ignore lint/a11y/useAriaPropsForRole: a checkbox tells by itself whether it is on
        role="switch"
        className={styles.switch}
        style={{ color: props.activeColor }}
        checked={props.value}
        disabled={!props.onChanged}
        onChange={({ target }) => props.onChanged?.(target.checked)}
      />
    </label>
  );
}
