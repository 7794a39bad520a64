import { useState } from 'react';
import { BottomBarCompleteWidget } from '../interactions/viewer/bottom_bar_complete_widget';
import { filePickerNotifier } from '../interactions/viewer/file_picker_notifier';
import type { GalleryViewItem } from '../interactions/viewer/gallery_config';
import { GalleryPhotoViewWrapper } from '../interactions/viewer/gallery_photo_view_wrapper';
import { GalleryThumbnailWidget } from '../interactions/viewer/gallery_thumbnail_widget';
import { ShowBigImgHelper } from '../interactions/viewer/show_big_img_helper';
import { TopBarWidgetFactory } from '../interactions/viewer/top_bar_widget_factory';
import type { MediaItem } from '../moments/media/media_item';
import { MediaProvider } from '../moments/media/media_provider';
import { TextureMediaProvider } from '../moments/media/texture_media_provider';
import { TextureImage } from '../ui/texture_image/texture_image';
import { drawPhoto } from './draw_photo';
import { Actions, Sample, Samples } from './sample';
import styles from './viewer_samples.module.css';

/** Landscape, upright, wide and very long, as cameras and screenshots make them. */
const sizes = [
  [4000, 3000],
  [3000, 4000],
  [9000, 1500],
  [1080, 10_000],
] as const;

/** The full-screen viewer, with photos in full size. */
export function ViewerSamples() {
  const [photos, setPhotos] = useState<MediaItem[]>([]);
  const [album, setAlbum] = useState<MediaItem[]>([]);
  const drawAlbum = async () => {
    const drawings = Array.from({ length: 20 }, (_, index) => drawGrid([4000, 3000], index));
    setAlbum(await Promise.all(drawings));
  };
  const open = (count: number) =>
    openViewer(count, (index) => createItem(album[index % album.length], `many ${index}`));

  return (
    <Samples title="大图">
      <Actions
        actions={{
          大照片: async () => setPhotos(await Promise.all(sizes.map((size) => drawGrid(size)))),
          一本相册: drawAlbum,
          ...(album.length > 0 && {
            二十张: () => open(20),
            一百张: () => open(100),
            两万张: () => open(20_000),
            选择照片: () => openPicker(album),
            删除照片: () => openEditor(album),
          }),
          一百种颜色: () => openViewer(100, createColour),
        }}
      />
      <Sample name="GalleryPhotoViewWrapper">
        <div className={styles.tiles}>
          {photos.map((photo, index) => (
            <div key={photo.path} className={styles.tile}>
              <GalleryThumbnailWidget
                heroTag={`sample ${index}`}
                label={`照片${index + 1}`}
                onTap={() => openPhotos(photos, index)}
              >
                <Thumbnail photo={photo} fit="cover" />
              </GalleryThumbnailWidget>
            </div>
          ))}
        </div>
      </Sample>
    </Samples>
  );
}

/** With the bars for choosing photos. */
function openPicker(photos: readonly MediaItem[]) {
  const chosen = new Set<number>();
  ShowBigImgHelper.openByBuilder({
    clickIndex: 0,
    itemCount: photos.length,
    itemBuilder: (index) => createItem(photos[index], `picker ${index}`),
    topBarWidgetBuilder: (gallery) => {
      const { currentIndex, total } = gallery;
      const isChosen = chosen.has(currentIndex);
      const title = `${currentIndex + 1}/${total}`;
      return TopBarWidgetFactory.buildSelectTobBar(gallery, title, isChosen, (isSelected) => {
        if (isSelected) chosen.add(currentIndex);
        else chosen.delete(currentIndex);
        filePickerNotifier.onMediaSelected(chosen.size, `完成(${chosen.size})`);
      });
    },
    bottomBarWidgetBuilder: (gallery) => (
      <BottomBarCompleteWidget gallery={gallery} title="完成(0)" count={0} />
    ),
  });
}

/** With the bar of a moment that is being edited. */
function openEditor(photos: readonly MediaItem[]) {
  const left = [...photos];
  ShowBigImgHelper.openByBuilder({
    clickIndex: 0,
    itemCount: left.length,
    itemBuilder: (index) => createItem(left[index], `editor ${index}`),
    topBarWidgetBuilder: (gallery) =>
      TopBarWidgetFactory.buildDeleteTobBar(gallery, '照片', () => {
        left.splice(gallery.currentIndex, 1);
        gallery.deleteCurrentImage();
      }),
  });
}

function openPhotos(photos: readonly MediaItem[], clickIndex: number) {
  ShowBigImgHelper.openByBuilder({
    clickIndex,
    publishTime: Date.now(),
    itemCount: photos.length,
    itemBuilder: (index) => createItem(photos[index], `sample ${index}`),
  });
}

function openViewer(itemCount: number, itemBuilder: (index: number) => GalleryViewItem) {
  GalleryPhotoViewWrapper.open(0, { itemCount, itemBuilder }, { enabledTransition: true });
}

function createItem(mediaItem: MediaItem | undefined, id: string): GalleryViewItem {
  return {
    id,
    imageProvider: new MediaProvider({ mediaItem, isOrigin: true }),
    thumbnail: createThumbnail(mediaItem).src && <Thumbnail photo={mediaItem} fit="contain" />,
  };
}

function createColour(index: number): GalleryViewItem {
  const background = `hsl(${index * 47} 60% 60%)`;
  return { child: <div className={styles.colour} style={{ background }} /> };
}

function Thumbnail({ photo, fit }: { photo?: MediaItem; fit: 'cover' | 'contain' }) {
  return <TextureImage provider={createThumbnail(photo)} fit={fit} />;
}

const createThumbnail = (photo?: MediaItem) =>
  new TextureMediaProvider(photo, undefined, { localSize: 300 });

/** Draws a photo with fine lines, and a frame that shows its edges. */
function drawGrid([width, height]: readonly [number, number], seed = 0) {
  const cell = 250;
  return drawPhoto({
    name: `sample_${width}_${height}_${seed}`,
    width,
    height,
    draw(context) {
      for (let x = 0; x < width; x += cell) {
        for (let y = 0; y < height; y += cell) {
          context.fillStyle = `hsl(${(x + y) / 40 + seed * 30} 70% ${45 + ((x + y) % 3) * 10}%)`;
          context.fillRect(x, y, cell, cell);
          context.strokeStyle = 'white';
          context.strokeRect(x + 40, y + 40, cell - 80, cell - 80);
          context.fillStyle = 'black';
          context.font = '60px sans-serif';
          context.fillText(`${x / cell}.${y / cell}`, x + 60, y + 140);
        }
      }
      context.lineWidth = 24;
      context.strokeStyle = 'red';
      context.strokeRect(12, 12, width - 24, height - 24);
    },
  });
}
