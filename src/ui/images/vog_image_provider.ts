import { ChangeNotifier } from '../../platform/change_notifier';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { RecentMap } from './recent_map';
import { VogAvatarUrlHelper } from './vog_avatar_url_helper';

/** How many pictures stay ready. They are small ones, of some ten kilobytes each. */
const limit = 200;

/** By address and size. */
const providers = new RecentMap<string, VogImageProvider>(limit);

/** One picture of the app's storage, shared by all views that show it. */
export class VogImageProvider extends ChangeNotifier<void> {
  /** What an `img` shows the picture from at once. There is none until it is loaded. */
  src: string | undefined;
  /** As long as this is there, the browser keeps the picture. */
  readonly #image = new Image();

  /** The picture at that address, as large as it is there or as an avatar of that many pixels. */
  static get(url: string, avatarSize?: number) {
    const key = `${avatarSize} ${url}`;
    let provider = providers.get(key);
    if (!provider) {
      provider = new VogImageProvider();
      providers.set(key, provider);
      void provider.#load(key, url, avatarSize);
    }
    return provider;
  }

  async #load(key: string, url: string, avatarSize?: number) {
    try {
      const expanded = (await JuxBaseframeworkPlugin.expandZQParam(url)) ?? '';
      const address =
        avatarSize === undefined
          ? expanded
          : VogAvatarUrlHelper.resizeAvatarUrl(expanded, avatarSize);
      this.#image.src = await getStoredFileUrl(address);
      await this.#image.decode();
      this.src = this.#image.src;
      this.notify();
    } catch (error) {
      // The next view tries again.
      if (providers.get(key) === this) providers.delete(key);
      console.info(error);
    }
  }
}

// What the browser has to load again it would ask for with the cookie of another account, or none.
const forgetAll = () => providers.clear();
zqAccountPlugin.onAccounLoginSuccess(forgetAll);
zqAccountPlugin.onAccountLogoutSuccess(forgetAll);
