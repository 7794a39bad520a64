import { appNavigator } from './app_navigator';

/** What a key is called that an input method takes, such as to drop what it is at work on. */
const takenKey = 229;

/** Makes Escape the back key of a keyboard, but never the way out of the app. */
export function followEscape() {
  addEventListener('keydown', ({ key, keyCode, repeat }) => {
    if (key !== 'Escape' || keyCode === takenKey || repeat) return;
    void appNavigator.back({ mayExit: false });
  });
}
