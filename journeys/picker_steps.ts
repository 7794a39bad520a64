/// <reference types="vite/client" />
import { openFilePicker } from '../src/backup/picker/open_file_picker';
import { newMomentEditor } from '../src/backup/publish/new_moment_editor';
import { FamilyItem } from '../src/family/family_item';
import type { MediaItem } from '../src/moments/media/media_item';

// The editors of moments, as far as the picker knows them, on the app's own page.

let medias: readonly MediaItem[] = [];

/** Takes what becomes new moments. */
export function awaitMoments() {
  newMomentEditor.open = ({ selectMedias }) => {
    medias = selectMedias;
    return { isOpen: false };
  };
}

/** Has the user pick for the moment that has what was picked last. */
export async function addToMoment() {
  const picked = await openFilePicker(FamilyItem.of({ familyId: '1' }), [...medias]);
  medias = picked ?? [];
}

/** The ids of what was picked last. */
export const getIds = () => medias.map(({ id }) => id);

/** Whether an iPhone has given a file for each. */
export const hasFiles = () =>
  medias.every(({ isVideo, path, thumbnailInfo }) => (isVideo ? thumbnailInfo?.thumbnail : path));
