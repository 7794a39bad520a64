import { TextureMediaProvider } from '../../moments/media/texture_media_provider';
import { assetUrl } from '../../ui/asset_url';
import { TextureImage } from '../../ui/texture_image/texture_image';
import type { PublishGuide } from './publish_guides';
import styles from './scan_guide.module.css';

interface ScanGuideProps {
  guide: PublishGuide;
  onClick: () => void;
}

/** The bubble below the publish button. Its words are part of the picture. */
export function ScanGuide({ guide: { type, lastMediaItem }, onClick }: ScanGuideProps) {
  const [picture, words] =
    type === 'addscan'
      ? ['increase_scan_guide', '发现新照片']
      : ['manual_scan_guide', '帮你找宝贝照片'];
  return (
    <button type="button" className={styles.bubble} onClick={onClick}>
      <img src={assetUrl(`assets/scan/${picture}.png`, 'scan_detect')} alt={words} />
      {lastMediaItem && (
        <span className={styles.find}>
          <TextureImage
            provider={new TextureMediaProvider(lastMediaItem, undefined, { localSize: 400 })}
            width={40}
            height={40}
            fit="cover"
          />
        </span>
      )}
    </button>
  );
}
