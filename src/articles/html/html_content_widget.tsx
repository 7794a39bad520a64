/*
 * Renders an article's HTML content, handing buildHtml a callback that supplies the picture for
 * each position. A position is an index into the item's thumbnails, and getHeroTag and
 * openPictures use the same number to tie a picture here to its page in the viewer.
 */
import { useMemo } from 'react';
import type { BaseItem, Image } from '../../feed/base_item';
import { GalleryThumbnailWidget } from '../../interactions/viewer/gallery_thumbnail_widget';
import { useForeignImage } from '../images/foreign_image';
import { isWebAddress } from '../images/foreign_image_provider';
import { buildHtml } from './build_html';
import styles from './html_content_widget.module.css';
import { getHeroTag, openPictures } from './open_pictures';

/** The text of an article with its pictures. */
export function HTMLContentWidget({ item }: { item: BaseItem }) {
  const body = useMemo(
    () =>
      buildHtml(item.content ?? '', (position) => {
        const image = item.thumbnails?.[position];
        // openPictures leaves out the same entries, so every picture that can be tapped here has a
        // page there.
        if (!image || !isWebAddress(image.url)) return undefined;
        return (
          <span className={styles.picture}>
            <GalleryThumbnailWidget
              heroTag={getHeroTag(position)}
              label={`图片${position + 1}`}
              onTap={() => openPictures(item, position)}
            >
              <Picture image={image} />
            </GalleryThumbnailWidget>
          </span>
        );
      }),
    [item],
  );
  return item.content ? <div className={styles.content}>{body}</div> : null;
}

/** Keeps its place free until it is there, so that no text jumps. */
function Picture({ image: { url, width, height } }: { image: Image }) {
  const src = useForeignImage(url);
  if (src) return <img className={styles.shown} src={src} alt="" draggable={false} />;
  // A width of 1200 and a height of 800 give 1200 / 800. If either is missing or zero, no ratio is
  // set.
  const aspectRatio = width && height ? `${width} / ${height}` : undefined;
  return <span className={styles.coming} style={{ aspectRatio }} />;
}
