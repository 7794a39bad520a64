import type { FamilyItem } from '../../family/family_item';
import type { MediaItem } from '../../moments/media/media_item';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { slideFromBelow } from '../../toolkit/navigator/transitions';
import { FilePickerPage } from './file_picker_page';

/**
 * Lets the user pick for a moment that already has medias, whose list changes meanwhile. Completes
 * with those that it is to have then.
 */
export function openFilePicker(familyItem: FamilyItem, selectMedias: MediaItem[]) {
  const page = appNavigator.push<readonly MediaItem[]>({
    name: '/flarn/filePickerPage',
    view: () => (
      <FilePickerPage familyItem={familyItem} firstPage={false} selectMedias={selectMedias} />
    ),
    transition: slideFromBelow,
  });
  return page.result;
}
