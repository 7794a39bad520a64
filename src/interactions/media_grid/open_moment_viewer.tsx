/*
 * Opens the full-screen viewer for a moment and builds what it shows: a page for each media, the
 * top bar and the row of interactions. All of them read one clone of the moment, which
 * deleteInSight shortens in step with the gallery, so that an index means the same media
 * everywhere. While the viewer is open it also listens for the deletion of the whole moment, and
 * then closes itself and the dialogs above it.
 */
import type { FamilyItem } from '../../family/family_item';
import { MomentEvent, momentNotifier } from '../../moments/engine/moment_notifier';
import { type FeedItem, MomentStatus } from '../../moments/feed_item';
import { MediaProvider } from '../../moments/media/media_provider';
import { canEditMoment } from '../../moments/published/can_edit_moment';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { eventBus } from '../../shell/events/event_bus';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { LoadingCoverDialog } from '../../ui/dialog/loading_cover_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';
import { TextureImage } from '../../ui/texture_image/texture_image';
import { Toast } from '../../ui/toast/toast';
import { DelayWidget } from '../../ui/widgets/delay_widget';
import { GalleryInteractionWidget } from '../downloads/gallery_interaction_widget';
import type { GalleryViewItem } from '../viewer/gallery_config';
import type { GalleryController } from '../viewer/gallery_controller';
import { GalleryVideo } from '../viewer/gallery_video';
import { GalleryWrongCover } from '../viewer/gallery_wrong_cover';
import { ShowBigImageStat } from '../viewer/show_big_image_stat';
import { ShowBigImgHelper } from '../viewer/show_big_img_helper';
import { TopBarWidgetFactory } from '../viewer/top_bar_widget_factory';
import { deleteMomentMedia } from './delete_moment_media';
import { findMomentMedia, getHeroTag } from './moment_media_info';

interface ShownMoment {
  readonly familyItem?: FamilyItem;
  readonly feedItem: FeedItem;
  readonly currentUserId: string;
  readonly pageName: string;
  /** How wide the tiles are drawn: their pictures are there at once. */
  readonly localSize: number;
}

/** Shows the medias of a moment on the whole screen, first the one at that place. */
export function openMomentViewer(moment: ShownMoment, clickIndex: number) {
  const { familyItem } = moment;
  // What is deleted here leaves the card once the server has said so.
  const viewerItem = moment.feedItem.clone();
  // Deleting a media splices this same array, so the statistics below find the right file type
  // afterwards too.
  const images = viewerItem.thumbnails ?? [];
  // A place outside the moment, or a moment without medias, opens nothing.
  if (!images[clickIndex]) return;
  // One that the phone itself has made has no status, and nothing on the server.
  const isStored = viewerItem.status !== undefined;
  const gallery = ShowBigImgHelper.openByBuilder({
    clickIndex,
    publishTime: viewerItem.publishTime,
    itemCount: images.length,
    // Called with places in the clone, so after a deletion it must have been shortened before the
    // gallery asks again.
    itemBuilder: (index) => buildGalleryViewItem(moment, viewerItem, index),
    topBarWidgetBuilder: isStored
      ? (gallery) => buildTopBar(moment, viewerItem, gallery)
      : undefined,
    interactionWidgetBuilder: ({ currentIndex }) => (
      <GalleryInteractionWidget
        feedItem={viewerItem}
        currentIndex={currentIndex}
        familyItem={familyItem}
      />
    ),
    statPageShow: (index) =>
      ShowBigImageStat.statPicViewDisplay('album', images[index]?.srcFileType, familyItem),
  });
  const { route } = gallery;
  if (!route) return;
  // Only this moment counts; news of others is ignored. The subscription ends with the route,
  // whichever way the viewer is closed.
  const unsubscribe = momentNotifier.subscribe(({ code, data }) => {
    if (code !== MomentEvent.ON_MOMENT_DELETE || data.momentId !== viewerItem.id) return;
    // Who has deleted it here hears of that right after.
    Toast.show('此记录已被删除');
    // Its menu and its questions go with it, but no other page.
    const { layers } = appNavigator;
    // The slice is a copy, so closing layers does not disturb the loop. With a menu and a question
    // above the viewer both close, but the loop stops at the first layer that has a name, and
    // whatever lies above that stays too.
    for (const above of layers.slice(layers.indexOf(route) + 1)) {
      if (above.name) break;
      above.close();
    }
    gallery.close();
  });
  void route.result.then(unsubscribe);
}

/**
 * Chooses between three kinds of page: a picture under a notice where the file is not to be had, a
 * video, or a photo with its small picture as a placeholder.
 */
function buildGalleryViewItem(
  { pageName, localSize }: ShownMoment,
  viewerItem: FeedItem,
  index: number,
): GalleryViewItem {
  const media = findMomentMedia(viewerItem, index, localSize);
  // An empty item stands for a place that has no media.
  if (!media) return {};
  const { image, mediaItem, cover, backup } = media;
  // The same tag as the tile's. It rests on the media's own id where there is one, so it holds
  // when a deletion moves the media to another place.
  const id = getHeroTag(pageName, viewerItem, index);
  const picture = <TextureImage provider={cover} fit="contain" />;

  // A file still being backed up can be shown from the phone's copy, so it gets the notice only
  // without one. A failed backup gets it in either case.
  if (backup === 'failed' || (backup === 'running' && !mediaItem)) {
    const failure = image.isVideo ? '视频备份失败' : '图片备份失败';
    return {
      id,
      child: (
        <>
          {picture}
          <GalleryWrongCover
            imagePath="assets/wrongPic.png"
            tipText={backup === 'failed' ? failure : '文件备份中'}
          />
        </>
      ),
    };
  }
  if (image.isVideo) {
    return {
      id,
      child: (
        <GalleryVideo
          index={index}
          coverWidget={picture}
          playUrl={viewerItem.getCloudFileUrl(index)}
          mediaItem={mediaItem}
          momentId={viewerItem.id}
        />
      ),
    };
  }
  // A photo of this phone is drawn sooner than a smaller one would be.
  const hasCover = !mediaItem || cover.src;
  // The full picture loads over the small one. The spinner waits a second, so a quick load shows
  // none.
  return {
    id,
    imageProvider: new MediaProvider({
      mediaItem,
      url: image.originCloudImageUrl,
      isOrigin: true,
    }),
    thumbnail: (
      <>
        {hasCover && picture}
        <DelayWidget delay={1000}>
          <VogLoadingWidget size={24} strokeWidth={4} />
        </DelayWidget>
      </>
    ),
  };
}

/**
 * The index and the total are read when the bar is built, and its callbacks keep those values.
 */
function buildTopBar(moment: ShownMoment, viewerItem: FeedItem, gallery: GalleryController) {
  const { familyItem, currentUserId } = moment;
  const { currentIndex, total } = gallery;
  const type = viewerItem.thumbnails?.[currentIndex]?.srcFileType;
  const page = { feedItemId: viewerItem.id ?? '', currentIndex };

  // Places count from zero, so index 2 of 9 reads "3/9".
  return TopBarWidgetFactory.buildMenuTobBar(gallery, `${currentIndex + 1}/${total}`, {
    canDelete: canEditMoment(familyItem, viewerItem, currentUserId),
    closeCallBack() {
      eventBus.emit('GALLERY_INTERACTION_DOWNLOAD_CLOSE', page);
      gallery.close();
    },
    // The download itself is left to whoever listens for the event, which names the moment and the
    // place. The click is counted even when the backup is not complete and only a message shows.
    onDownloadClick() {
      if (viewerItem.status === MomentStatus.complete)
        eventBus.emit('GALLERY_INTERACTION_DOWNLOAD', page);
      else Toast.show('文件备份中无法下载，稍后再试~');
      ShowBigImageStat.statGalleryDownloadClick(type, familyItem);
    },
    // Deleting the only media deletes the record, so the question then speaks of the record
    // instead of a photo or video.
    onDeleteClick() {
      const photo = type === MediaType.video ? '是否删除此视频？' : '是否删除此图片？';
      showZQDialog({
        child: (
          <ConfirmDialog
            desc={total === 1 ? '确定删除此记录？' : photo}
            onClickConfirm={() => void deleteInSight(viewerItem, gallery)}
          />
        ),
      });
      ShowBigImageStat.statGalleryDeleteClick(type, familyItem);
    },
    statMenuClick: () => ShowBigImageStat.statGalleryMenuClick(type, familyItem),
  });
}

/**
 * Deletes the media in sight and brings the viewer in line with the outcome: 'media' means that
 * one is gone, 'moment' that the whole record is, and nothing that it failed.
 */
async function deleteInSight(viewerItem: FeedItem, gallery: GalleryController) {
  // Taken before the wait, so that the splice below hits the media that was sent for deletion.
  const { currentIndex, total } = gallery;
  // Lies over the viewer and cannot be dismissed by a tap beside it, which keeps the user from
  // paging or deleting again meanwhile.
  const cover = showZQDialog({ child: <LoadingCoverDialog />, barrierDismissible: false });
  // A rejection is reported and leaves undefined, which counts as a failure below. The cover
  // therefore closes in either case.
  const deleted = await deleteMomentMedia(viewerItem, currentIndex).catch(reportError);
  cover.close();
  // With the last media gone there is nothing left to show, so any success closes the viewer. A
  // failure leaves it open.
  if (total === 1) {
    if (deleted !== 'media') Toast.show(deleted ? '记录删除成功' : '记录删除失败');
    if (deleted) gallery.close();
  } else if (deleted === 'moment') {
    gallery.close();
  } else if (deleted) {
    // The clone comes first, then the gallery. After deleting index 1 of 3, the former index 2 is
    // found at 1 when pages are built anew.
    viewerItem.thumbnails?.splice(currentIndex, 1);
    gallery.deleteCurrentImage();
  } else {
    Toast.show('删除失败，请重试~');
  }
}
