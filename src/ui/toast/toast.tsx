import { MethodChannel } from '../../platform/channels/method_channel';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import styles from './toast.module.css';

interface ToastSettings {
  /** In seconds. */
  duration?: number;
  /** 0 is at the bottom, 2 at the top, all else in the centre. */
  gravity?: number;
  backgroundColor?: string;
  textColor?: string;
  /** In pixels. */
  backgroundRadius?: number;
  /** A border as CSS writes it. */
  border?: string;
}

const hostChannel = new MethodChannel('host');

const center = 1;

let hideLast = () => {};

/** Short messages that come and go by themselves. */
export const Toast = {
  CENTER: center,
  LENGTH_LONG: 2,

  /** Shows a message above all pages, in place of the last one. */
  show(
    message: string,
    {
      duration = 1,
      gravity = center,
      backgroundColor = '#000000cc',
      textColor = '#ffffff',
      backgroundRadius = 8,
      border,
    }: ToastSettings = {},
  ) {
    hideLast();
    const style = {
      background: backgroundColor,
      color: textColor,
      borderRadius: backgroundRadius,
      border,
    };
    const hide = appNavigator.overlay.insert(
      <div className={styles.place} data-gravity={gravity}>
        <p role="alert" className={styles.toast} style={style}>
          {message}
        </p>
      </div>,
    );
    hideLast = hide;
    setTimeout(hide, duration * 1000);
  },

  /** Lets the phone show the message, which then also stays when the app goes. */
  showNative(message: string) {
    void hostChannel.invokeMethod('toast', { message });
  },
};
