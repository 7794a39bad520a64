import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import type { MediaItem } from '../media/media_item';
import { phoneUser } from '../phone_user';

/** Gives new medias the names by which the server and all phones know them again, and their owner. */
export async function nameMedias(medias: readonly MediaItem[]) {
  const phoneId = await JuxBaseframeworkPlugin.getXdvid();
  const uid = await phoneUser.find();
  for (const media of medias) {
    media.clientId ??= `${phoneId}/${crypto.randomUUID()}`;
    media.uid = uid;
  }
}
