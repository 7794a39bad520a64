import { type UIEvent, useEffect, useRef, useState } from 'react';
import { device } from '../../platform/device';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../asset_url';
import styles from './swiper.module.css';

/** How long each picture stays, in milliseconds. */
const displayTime = 3000;

interface SwiperProps {
  images: readonly string[];
  /** What is written in each picture. */
  words?: readonly string[];
}

/** A strip of pictures to swipe through. Left alone it moves on by itself. */
export function Swiper({ images, words = [] }: SwiperProps) {
  const strip = useRef<HTMLDivElement>(null);
  const [page, setPage] = useState(0);
  const [isHeld, setHeld] = useState(false);
  const isTextLarge = useChanges(device, () => device.textScale >= 1.5);

  useEffect(() => {
    if (isHeld || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    const timer = setInterval(() => {
      const left = ((page + 1) % images.length) * (strip.current?.clientWidth ?? 0);
      strip.current?.scrollTo({ left, behavior: 'smooth' });
    }, displayTime);
    return () => clearInterval(timer);
  }, [images, page, isHeld]);

  const follow = ({ currentTarget }: UIEvent<HTMLElement>) =>
    setPage(Math.round(currentTarget.scrollLeft / currentTarget.clientWidth));

  return (
    <div>
      <div
        ref={strip}
        className={styles.strip}
        onScroll={follow}
        onTouchStart={() => setHeld(true)}
        onTouchEnd={() => setHeld(false)}
        onTouchCancel={() => setHeld(false)}
      >
        {images.map((image, index) => (
          <img key={image} src={assetUrl(image)} alt={words[index] ?? ''} />
        ))}
      </div>
      {/* What is written in a picture doesn't grow with the user's text size. */}
      {isTextLarge && (
        <p className={styles.words} aria-hidden="true">
          {words[page]}
        </p>
      )}
      <div className={styles.marks}>
        {images.map((image, index) => (
          <span key={image} data-current={index === page || undefined} />
        ))}
      </div>
    </div>
  );
}
