import { files } from '../../platform/files';
import { HostFile } from '../../platform/host_file';
import { JuxMediaPlugin } from '../../shell/plugins/jux_media_plugin';
import { Toast } from '../../ui/toast/toast';
import { VogDownloaderManager } from '../downloads/vog_downloader_manager';
import type { GalleryViewItem } from './gallery_config';
import { loadPhoto } from './load_photo';
import { findPhoto } from './photo_provider';

/** Puts the whole photo of a page into the phone's album. */
export async function savePhoto(item: GalleryViewItem) {
  const photo = await loadPhoto(findPhoto(item));
  const path = photo instanceof HostFile ? photo.path : await keep(photo);
  const answer = await JuxMediaPlugin.saveToAlbum(path, true);
  if (answer?.result !== false) Toast.show('保存成功');
}

/** Gives the path of a new file, from where the phone takes it. */
async function keep(photo: Blob) {
  // Fails for what is no photo, such as the page of a network that wants a login first.
  (await createImageBitmap(photo)).close();
  const ending = photo.type.replace(/^image\//, '').replace('jpeg', 'jpg') || 'jpg';
  const path = `${VogDownloaderManager.getSaveDir()}/IMG_${Date.now()}.${ending}`;
  await files.write(path, photo);
  return path;
}
