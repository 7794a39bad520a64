import type { BaseItem } from '../../feed/base_item';
import { ShowBigImgHelper } from '../../interactions/viewer/show_big_img_helper';
import { ForeignImageProvider, isWebAddress } from '../images/foreign_image_provider';
import styles from './html_content_widget.module.css';

/** Ties the picture at a position to its page in the viewer. */
export const getHeroTag = (position: number) => `body${position}`;

/** Shows an article's pictures on the whole screen, first the one at that position. */
export function openPictures({ thumbnails = [], publishTime }: BaseItem, position: number) {
  const pages = thumbnails.flatMap((image, index) => {
    if (!isWebAddress(image?.url)) return [];
    return { id: getHeroTag(index), imageProvider: new ForeignImageProvider(image.url) };
  });
  ShowBigImgHelper.openByBuilder({
    clickIndex: pages.findIndex(({ id }) => id === getHeroTag(position)),
    publishTime,
    itemCount: pages.length,
    itemBuilder: (index) => {
      const page = pages[index];
      const src = page?.imageProvider.src;
      return { ...page, thumbnail: src && <img className={styles.whole} src={src} alt="" /> };
    },
  });
}
