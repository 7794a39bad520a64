import { BottomBarCompleteWidget } from '../../interactions/viewer/bottom_bar_complete_widget';
import type { GalleryViewItem } from '../../interactions/viewer/gallery_config';
import type { GalleryController } from '../../interactions/viewer/gallery_controller';
import { GalleryVideo } from '../../interactions/viewer/gallery_video';
import { ShowBigImageStat } from '../../interactions/viewer/show_big_image_stat';
import { ShowBigImgHelper } from '../../interactions/viewer/show_big_img_helper';
import { TopBarWidgetFactory } from '../../interactions/viewer/top_bar_widget_factory';
import type { MediaItem } from '../../moments/media/media_item';
import { MediaProvider } from '../../moments/media/media_provider';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { Toast } from '../../ui/toast/toast';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import type { GalleryMedias } from '../media_loading/gallery_medias';
import { findTilePicture } from '../media_loading/gallery_tile';
import type { FilePicker } from './file_picker';
import { getHeroTag } from './file_picker_item';
import { OriginalFiles } from './original_files';

/** Shows the phone's photos and videos on the whole screen, where they can be picked, too. */
export function openPickerViewer(picker: FilePicker, medias: GalleryMedias, clickIndex: number) {
  const { familyItem } = picker;
  const originals = new OriginalFiles(medias);
  const viewer = ShowBigImgHelper.openByBuilder({
    clickIndex,
    publishTime: medias.state.medias[clickIndex]?.dateModified,
    itemCount: medias.state.total,
    itemBuilder: (index) => buildGalleryViewItem(medias, index),
    bottomBarHeight: 64,
    topBarWidgetBuilder: (gallery) => buildTopBar(picker, medias, gallery),
    bottomBarWidgetBuilder: (gallery) => (
      <BottomBarCompleteWidget
        gallery={gallery}
        title={picker.completeTitle}
        count={picker.count}
        completeCallBack={() => picker.complete()}
      />
    ),
    statPageShow: (index) => {
      void medias.showPlace(index);
      void originals.load(index);
      const { mediaType } = medias.state.medias[index] ?? {};
      ShowBigImageStat.statPicViewDisplay('localalbum', mediaType, familyItem);
    },
  });
  const unfollow = medias.subscribe(() => viewer.update(medias.state.total));
  void viewer.route?.result.then(unfollow);
}

function buildTopBar(picker: FilePicker, medias: GalleryMedias, gallery: GalleryController) {
  const { currentIndex, total } = gallery;
  const media = medias.state.medias[currentIndex];
  const title = `${currentIndex + 1}/${total}`;
  const select = (isSelected: boolean) => {
    if (!media) return;
    picker.select(media, isSelected);
    if (!isSelected) return;
    const note = picker.getBackupNote(media);
    if (note) Toast.show(note);
    ShowBigImageStat.statGalleryPickClick(picker.familyItem);
  };
  return TopBarWidgetFactory.buildSelectTobBar(
    gallery,
    title,
    Boolean(media && picker.isSelected(media)),
    media && select,
  );
}

function buildGalleryViewItem({ state }: GalleryMedias, index: number): GalleryViewItem {
  const media = state.medias[index];
  // Beyond the last one there is nothing to wait for.
  if (!media) return index < state.total ? { child: <VogLoadingWidget /> } : {};
  const id = getHeroTag(index);
  const cover = <TextureImage provider={findTilePicture(media)} fit="contain" />;
  if (media.isVideo) {
    return {
      id,
      child: <GalleryVideo index={index} coverWidget={cover} playUrl="" mediaItem={media} />,
    };
  }
  return {
    id,
    imageProvider: new MediaProvider({ mediaItem: media, isOrigin: true }),
    thumbnail: (
      <>
        {hasTilePicture(media) && cover}
        <DelayWidget delay={1000}>
          <VogLoadingWidget />
        </DelayWidget>
      </>
    ),
  };
}

/** The photo itself is drawn sooner than a tile's picture that isn't there yet. */
const hasTilePicture = (media: MediaItem) => Boolean(findTilePicture(media).src);
