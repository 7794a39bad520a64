import { DateUtil } from '../../shell/utils/date_util';
import { DefaultTopBar } from './default_top_bar';
import type { GalleryConfig, GalleryLayerBuilder } from './gallery_config';
import { galleryNotifier } from './gallery_notifier';
import { GalleryPhotoViewWrapper } from './gallery_photo_view_wrapper';
import { GalleryWrongCover } from './gallery_wrong_cover';
import { LoadErrorWidget } from './load_error_widget';
import { findPhoto } from './photo_provider';

interface BigImages extends Required<Pick<GalleryConfig, 'itemCount' | 'itemBuilder'>> {
  /** The page shown first. */
  readonly clickIndex: number;
  /** Epoch milliseconds. Its day is the title, unless there is another bar. */
  readonly publishTime?: number;
  readonly topBarWidgetBuilder?: GalleryLayerBuilder;
  readonly bottomBarWidgetBuilder?: GalleryLayerBuilder;
  /** Videos keep their buttons above the bar. */
  readonly bottomBarHeight?: number;
  readonly interactionWidgetBuilder?: GalleryLayerBuilder;
  /** Hears of the first page and of each one that comes in sight. */
  readonly statPageShow?: (index: number) => void;
}

/** Opens the viewer for the photos and videos of the album, and tells the album's videos of it. */
export const ShowBigImgHelper = {
  galleryNotifier,

  openByBuilder({
    clickIndex,
    publishTime,
    itemCount,
    itemBuilder,
    topBarWidgetBuilder,
    bottomBarWidgetBuilder,
    bottomBarHeight = 0,
    interactionWidgetBuilder,
    statPageShow,
  }: BigImages) {
    galleryNotifier.onBigImgShow(clickIndex);
    const title = DateUtil.getDateStrByMs(publishTime, { format: 'ZH_MONTH_DAY' }) ?? '';
    const gallery = GalleryPhotoViewWrapper.open(
      clickIndex,
      {
        itemCount,
        itemBuilder,
        onPageChanged: (index) => {
          galleryNotifier.onPageChange(index, bottomBarHeight);
          statPageShow?.(index);
        },
        topbarWidgetBuilder:
          topBarWidgetBuilder ?? ((gallery) => <DefaultTopBar gallery={gallery} title={title} />),
        bottombarWidgetBuilder: bottomBarWidgetBuilder,
        interactionWidgetBuilder,
        errorChild: (gallery, item) =>
          findPhoto(item).isOnlyLocal ? (
            <GalleryWrongCover imagePath="assets/wrongPic.png" tipText="照片已删除或无法打开" />
          ) : (
            <LoadErrorWidget gallery={gallery} />
          ),
      },
      {
        enabledTransition: true,
        didPushCallback: () => galleryNotifier.onPageDidPuash(bottomBarHeight),
      },
    );
    void gallery.route?.result.then(() => galleryNotifier.onBigImgExit());
    statPageShow?.(clickIndex);
    return gallery;
  },
};
