/*
 * Opens the gallery on the medias of a moment under edit, with a bar on top that counts and
 * deletes them. Pages are built by index from the moment itself, so moment and gallery have to
 * lose a media together. That is why a deletion goes to the owner first, and the gallery drops its
 * page only if the owner says that the media is gone.
 */
import type { FamilyItem } from '../../family/family_item';
import { NoContentMediaWidget } from '../../interactions/media_grid/no_content_media_widget';
import type { GalleryViewItem } from '../../interactions/viewer/gallery_config';
import type { GalleryController } from '../../interactions/viewer/gallery_controller';
import { GalleryVideo } from '../../interactions/viewer/gallery_video';
import { ShowBigImageStat } from '../../interactions/viewer/show_big_image_stat';
import { ShowBigImgHelper } from '../../interactions/viewer/show_big_img_helper';
import { TopBarWidgetFactory } from '../../interactions/viewer/top_bar_widget_factory';
import { MediaProvider } from '../../moments/media/media_provider';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import { type EditedMoment, findShownMedia, getMedias, getTime, isNew } from '../edited_moment';

interface EditViewerOptions {
  readonly moment: EditedMoment;
  readonly familyItem?: FamilyItem;
  readonly clickIndex: number;
  /** Whether a tap belongs to the one that has just deleted a media. */
  readonly isSecondTap: () => boolean;
  /** Gives whether the media is gone. */
  readonly onDelete: (index: number) => boolean;
}

/** Shows the medias of a moment under edit on the whole screen, where they can be deleted. */
export function openEditViewer(options: EditViewerOptions) {
  const { moment, familyItem, clickIndex, isSecondTap, onDelete } = options;
  // Looked up anew at each call, because a deletion shifts the indexes after it. Gives undefined
  // where there is no media.
  const getType = (index: number) => getMedias(moment)[index]?.mediaType;
  const pageName = isNew(moment) ? 'multieditmo' : 'editmo';

  const deleteInSight = (gallery: GalleryController) => {
    if (isSecondTap()) return;
    const { currentIndex, total } = gallery;
    // Has to come before the deletion: afterwards this index leads to the next media, whose type
    // would be reported.
    ShowBigImageStat.statGalleryDeleteClick(getType(currentIndex), familyItem);
    // The last media isn't taken out here. `SortMediaGrid` asks the user about the whole moment
    // instead and returns false, so the viewer closes first and the line below leaves the gallery
    // alone.
    if (total === 1) gallery.close();
    if (onDelete(currentIndex)) gallery.deleteCurrentImage();
  };

  ShowBigImgHelper.openByBuilder({
    clickIndex,
    publishTime: getTime(moment),
    itemCount: getMedias(moment).length,
    itemBuilder: (index) => buildGalleryViewItem(moment, index),
    topBarWidgetBuilder: (gallery) =>
      TopBarWidgetFactory.buildDeleteTobBar(
        gallery,
        `${gallery.currentIndex + 1}/${gallery.total}`,
        () => deleteInSight(gallery),
      ),
    statPageShow: (index) =>
      ShowBigImageStat.statPicViewDisplay(pageName, getType(index), familyItem),
  });
}

/**
 * The id is the `heroTag` that `EditMediaTile` also gives to its thumbnail. A page without a media
 * to show gets no id.
 */
function buildGalleryViewItem(moment: EditedMoment, index: number): GalleryViewItem {
  const media = findShownMedia(moment, index);
  if (!media) return { child: <NoContentMediaWidget /> };
  const { heroTag, cover, mediaItem, url, playUrl, momentId } = media;
  const picture = <TextureImage provider={cover} fit="contain" />;
  if (getMedias(moment)[index]?.mediaType === MediaType.video) {
    return {
      id: heroTag,
      child: (
        <GalleryVideo index={index} coverWidget={picture} {...{ playUrl, mediaItem, momentId }} />
      ),
    };
  }
  // A photo that takes longer than a second to come gets a loading sign over its thumbnail.
  return {
    id: heroTag,
    imageProvider: new MediaProvider({ mediaItem, url, isOrigin: true }),
    thumbnail: (
      <>
        {/* The photo itself is drawn sooner than a tile's picture that isn't there yet. */}
        {cover.src && picture}
        <DelayWidget delay={1000}>
          <VogLoadingWidget />
        </DelayWidget>
      </>
    ),
  };
}
