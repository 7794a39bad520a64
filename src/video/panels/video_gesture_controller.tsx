/*
 * Wraps its content in a layer, follows the slides on it and draws the level that followSlides
 * reports. Only the picture is React state; the percentage and the bar are written straight to
 * their elements, so a level that keeps its picture needs no render.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { device } from '../../platform/device';
import { assetUrl } from '../../ui/asset_url';
import { followSlides, type SlideType } from './follow_slides';
import styles from './video_gesture_controller.module.css';

/** Lets a finger slide volume and brightness on its content, and shows their level meanwhile. */
export function VideoGestureController({ children }: { children: ReactNode }) {
  const layer = useRef<HTMLDivElement>(null);
  const percent = useRef<HTMLSpanElement>(null);
  const bar = useRef<HTMLDivElement>(null);
  const [picture, setPicture] = useState<string>();

  useEffect(() => {
    if (!layer.current) return;
    const following = new AbortController();
    const showLevel = (type?: SlideType, level = 0) => {
      // iOS shows the volume itself.
      const isShown = type && !(type === 'volume' && device.isIos);
      // Once the finger is up, type is undefined; the picture is cleared and the whole display
      // hides. Its old text and bar can stay, as the next slide overwrites them.
      setPicture(isShown ? getPicture(type, level) : undefined);
      if (!isShown || !percent.current || !bar.current) return;
      // Cut off, not rounded: 0.625 shows 62%.
      percent.current.textContent = `${Math.trunc(level * 100)}%`;
      bar.current.style.transform = `scaleX(${level})`;
    };
    followSlides(layer.current, showLevel, following.signal);
    return () => following.abort();
  }, []);

  return (
    <div ref={layer} className={styles.layer}>
      {children}
      <div className={styles.level} style={{ visibility: picture ? undefined : 'hidden' }}>
        <div className={styles.picture}>{picture && <img src={picture} alt="" />}</div>
        <span ref={percent} className={styles.percent} />
        <div className={styles.track}>
          <div ref={bar} className={styles.bar} />
        </div>
      </div>
    </div>
  );
}

function getPicture(type: SlideType, level: number) {
  // Comparing exactly works because followSlides limits levels to 0 and 1. At 0.995 the picture is
  // still 'normal'.
  const size = level === 0 ? 'min' : level === 1 ? 'max' : 'normal';
  return assetUrl(`assets/images/player_hint_area_${type}_${size}.svg`, 'jux_video_plugin');
}
