import { lifecycle } from '../../platform/lifecycle';
import { addListener, callListeners } from '../../platform/listeners';
import { network } from '../../platform/network';
import { getStoredFileUrl } from '../../shell/network/stored_file';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';
import { RecentMap } from './recent_map';
import { VogAvatarUrlHelper } from './vog_avatar_url_helper';

/** How many pictures stay ready. They are small ones, of some ten kilobytes each. */
const limit = 200;

/** By address and size. */
const providers = new RecentMap<string, VogImageProvider>(limit);

/** Those that a view shows or waits for. */
const shown = new Set<VogImageProvider>();

/**
 * One picture of the app's storage, shared by all views that show it. It is loaded while a view
 * waits for it: the browser loads only a few at a time, and a fast scroll passes hundreds.
 */
export class VogImageProvider {
  /** What an `img` shows the picture from at once. There is none until it is loaded. */
  src: string | undefined;
  /** As long as this is there, the browser keeps the picture. There is none after a failure. */
  #image: HTMLImageElement | undefined;
  readonly #listeners: (() => void)[] = [];

  private constructor(
    private readonly url: string,
    private readonly avatarSize?: number,
  ) {}

  /** The picture at that address, as large as it is there or as an avatar of that many pixels. */
  static get(url: string, avatarSize?: number) {
    const key = `${avatarSize} ${url}`;
    let provider = providers.get(key);
    if (!provider) {
      provider = new VogImageProvider(url, avatarSize);
      providers.set(key, provider);
    }
    return provider;
  }

  readonly subscribe = (listener: () => void) => {
    const unsubscribe = addListener(this.#listeners, listener);
    shown.add(this);
    void this.load();
    return () => {
      unsubscribe();
      if (this.#listeners.length > 0) return;
      shown.delete(this);
      if (this.src) return;
      if (this.#image) this.#image.src = '';
      this.#image = undefined;
    };
  };

  /** Does nothing when the picture is there or on its way. */
  async load() {
    if (this.#image) return;
    const image = new Image();
    this.#image = image;
    try {
      const address = await this.#findAddress();
      if (image !== this.#image) return;
      image.src = address;
      await image.decode();
      this.src = image.src;
      callListeners(this.#listeners);
    } catch (error) {
      if (image !== this.#image) return;
      this.#image = undefined;
      console.info(error);
    }
  }

  async #findAddress() {
    const expanded = (await JuxBaseframeworkPlugin.expandZQParam(this.url)) ?? '';
    return getStoredFileUrl(
      this.avatarSize === undefined
        ? expanded
        : VogAvatarUrlHelper.resizeAvatarUrl(expanded, this.avatarSize),
    );
  }
}

/** Tries again what has failed to load and is still looked at. */
function loadMissing() {
  for (const provider of shown) void provider.load();
}
network.subscribe((state) => state !== 'none' && loadMissing());
lifecycle.subscribe((state) => state === 'resumed' && loadMissing());

// What the browser has to load again it would ask for with the cookie of another account, or none.
const forgetAll = () => providers.clear();
zqAccountPlugin.onAccounLoginSuccess(forgetAll);
zqAccountPlugin.onAccountLogoutSuccess(forgetAll);
