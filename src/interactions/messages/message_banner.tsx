/*
 * Lays out a banner from what the caller passes in and keeps no state. Taking the banner away is
 * left to the two callbacks.
 */
import type { ReactNode } from 'react';
import { PillButton } from '../../ui/dialog/pill_button';
import { CloseButton } from '../../ui/widgets/close_button';
import styles from './message_banner.module.css';

interface MessageBannerProps {
  /**
   * A minimum in pixels, which also sets the close button's vertical padding: 64 gives 22px above
   * and below, 48 gives 14px.
   */
  height: number;
  picture?: ReactNode;
  text?: string;
  actionText: string;
  onAction: () => void;
  onClose: () => void;
}

/** What all banners look like. */
export function MessageBanner({
  height,
  picture,
  text,
  actionText,
  onAction,
  onClose,
}: MessageBannerProps) {
  return (
    <section className={styles.banner} style={{ minHeight: height }}>
      {picture && <div className={styles.picture}>{picture}</div>}
      <p className={styles.text}>{text}</p>
      <PillButton isPrimary className={styles.action} onClick={onAction}>
        {actionText}
      </PillButton>
      <CloseButton onTap={onClose} padding={`${(height - 20) / 2}px 12px`} />
    </section>
  );
}
