import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { slideFromBelow } from '../../toolkit/navigator/transitions';
import { AvatarPickerPage, type AvatarPickerPageProps } from './avatar_picker_page';

/**
 * Has the user choose a photo of the phone and cut a square out of it. The callback gets the square as
 * PNG and says whether the picker may close.
 */
export function openAvatarPicker(selectedCallback: AvatarPickerPageProps['selectedCallback']) {
  appNavigator.push({
    view: () => <AvatarPickerPage selectedCallback={selectedCallback} />,
    transition: slideFromBelow,
  });
}
