import { useEffect, useRef, useState } from 'react';
import { eventBus } from '../../shell/events/event_bus';
import { assetUrl } from '../asset_url';
import { CircleLineProgress } from './circle_line_progress';
import styles from './upload_ani.module.css';

interface UploadAniProps {
  /** Percent. */
  scanProgress: number;
  /** 0 while nothing is uploaded, 100 once all is. */
  uploadProgress: number;
  /** Called once the badge has faded out. */
  callback?: () => void;
}

/** Larger at once, and back after a rest. */
const pop = [
  { scale: 1.1 },
  { scale: 1.1, easing: 'cubic-bezier(0.25, 0.1, 0.25, 0.1)' },
  { scale: 1 },
];

const getPicture = (name: string) => assetUrl(`assets/upload/${name}`, 'scan_detect');

/**
 * The badge of a scan, which turns into that of the backup: an arrow that rises until all is uploaded,
 * or for some seconds if no upload begins.
 */
export function UploadAni({ scanProgress, uploadProgress, callback }: UploadAniProps) {
  const badge = useRef<HTMLSpanElement>(null);
  const [hasScanMark] = useState(uploadProgress === 0);
  const [arrow, setArrow] = useState<'coming' | 'rising' | 'uploading'>('coming');
  const isScanning = scanProgress < 100 && uploadProgress === 0;
  if (isScanning && arrow !== 'coming') setArrow('coming');
  if (arrow === 'rising' && uploadProgress > 0) setArrow('uploading');

  useEffect(
    () => eventBus.on('EVENT_VOG_PLAY_HEADER_ANIMATION', () => badge.current?.animate(pop, 800)),
    [],
  );

  if (scanProgress === 0 && uploadProgress === 0) return null;
  const isUploaded = arrow === 'uploading' && uploadProgress >= 100;
  const end = isUploaded ? styles.uploaded : arrow === 'rising' && styles.idle;
  return (
    <span
      ref={badge}
      className={[styles.badge, end || ''].join(' ')}
      role="img"
      aria-label={isScanning ? `正在扫描照片 ${scanProgress}%` : '正在备份'}
      onAnimationEnd={({ target, currentTarget }) => target === currentTarget && callback?.()}
    >
      <span className={isScanning && hasScanMark ? styles.turning : styles.still}>
        <img className={styles.circle} src={getPicture('circle.png')} alt="" />
        {hasScanMark && <img className={styles.scan} src={getPicture('scan.png')} alt="" />}
      </span>
      {!isScanning && (
        <span className={hasScanMark ? styles.arrows : styles.firstArrows}>
          <img src={getPicture('up.svg')} alt="" />
          <img src={getPicture('up.svg')} alt="" onAnimationStart={() => setArrow('rising')} />
        </span>
      )}
      <CircleLineProgress progress={scanProgress} />
    </span>
  );
}
