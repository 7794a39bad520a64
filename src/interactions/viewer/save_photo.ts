import { files } from '../../platform/files';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import type { PictureProvider } from '../../ui/images/picture_provider';
import { Toast } from '../../ui/toast/toast';
import { VogDownloaderManager } from '../downloads/vog_downloader_manager';
import type { GalleryViewItem } from './gallery_config';
import { findPicture } from './photo_provider';

/** Puts the whole picture of a page into the phone's album. */
export async function savePhoto(item: GalleryViewItem) {
  const photo = await loadFile(findPicture(item));
  if (!photo) return;
  const ending = photo.type.split('/')[1]?.replace('jpeg', 'jpg') ?? 'jpg';
  const path = `${VogDownloaderManager.getSaveDir()}/IMG_${Date.now()}.${ending}`;
  await files.write(path, photo);
  const answer = await JuxMediaPlugin.saveToAlbum(path, true);
  if (answer?.result !== false) Toast.show('保存成功');
}

/** Gives nothing if the picture can't be loaded. */
async function loadFile(picture: PictureProvider) {
  let unsubscribe = () => {};
  await new Promise<void>((resolve) => {
    unsubscribe = picture.subscribe(resolve);
    if (picture.src) resolve();
  });
  try {
    return picture.src ? await (await fetch(picture.src)).blob() : undefined;
  } finally {
    unsubscribe();
  }
}
