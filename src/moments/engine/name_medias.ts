import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import type { MediaItem } from '../media/media_item';

/** Gives new medias the names by which the server and all phones know them again. */
export async function nameMedias(medias: readonly MediaItem[]) {
  const phoneId = await JuxBaseframeworkPlugin.getXdvid();
  for (const media of medias) media.clientId ??= `${phoneId}/${crypto.randomUUID()}`;
}
