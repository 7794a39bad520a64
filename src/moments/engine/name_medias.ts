import type { MediaItem } from '../media/media_item';
import { phoneUser } from '../phone_user';
import { findPhones } from './find_phones';

/** Gives new medias the names by which the server and all phones know them again, and their owner. */
export async function nameMedias(medias: readonly MediaItem[]) {
  const phoneId = (await findPhones()).at(-1);
  const uid = await phoneUser.find();
  for (const media of medias) {
    media.clientId ??= `${phoneId}/${crypto.randomUUID()}`;
    media.uid = uid;
  }
}
