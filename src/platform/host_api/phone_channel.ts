export interface PhoneChannel {
  toHost: {
    // The app and its pages

    /** Opens a page of the host's own above the app. */
    openPage(page: { url: string; params: Record<string, string> }): void;
    /** Shows a short message, which stays also when the app goes. */
    toast(text: { message: string }): void;
    /** Ends the app at once. */
    exit(): void;

    // What the user allows

    permission(permission: { code: PermissionGroup }): PermissionStatus;
    /** Asks the user, if they can still be asked, and answers once they have. */
    requestPermission(permission: { code: PermissionGroup }): PermissionStatus;
    /** Opens the app's page in the phone's settings. */
    openSettings(): void;

    /**
     * What the user has copied, here or elsewhere. Empty if it is no text, or not for the app.
     *
     * The app looks there for an invitation at each start and return, and an iPhone asks the user whenever
     * a text is read. So there the host reads each text only once ("changeCount" tells without a question
     * whether there is another). It gives the same again until the app ends, and an empty one after that.
     */
    readClipboard(): string;
    writeClipboard(copy: { text: string }): void;

    // Files of the phone: the gallery's, and what the host makes of them for the app

    /**
     * Gives an address from which an `img` or a `video` can load the file, also in parts. It is another
     * one once the file has changed. What comes from there allows the page's origin to draw it
     * ("Access-Control-Allow-Origin").
     *
     * On Android it is an address of the page's own origin, which the host answers itself
     * ("shouldInterceptRequest"): Chromium lets no page from the internet load from "http://localhost". On
     * an iPhone a server of the host's own at "http://localhost" will do. Its addresses have a secret in
     * them, since other apps reach it, too.
     *
     * With a size, an upright picture will do whose shorter side has that many pixels, or up to twice as
     * many. A host may ignore that, but then the app stutters at large photos.
     *
     * The text is empty if the phone has no such file, as when its user has deleted the photo. The page then
     * looks under the same path in its own private file system, and at last for the server's copy.
     */
    openFile(file: { path: string; size?: number }): string;
    /** The names of what lies in a folder of the storage that all apps share. */
    listFolder(folder: { path: string }): { folders: string[]; files: string[] };

    // Screen and sound. Volume and brightness go from 0 to 1.

    /** What isn't given stays as it is. A host without such bars may not know the call. */
    systemBars(look: Partial<SystemBarsLook>): void;
    /** Tells whether the screen has that shape now. A host that can't turn it may not know the call. */
    turnScreen(turn: { to: 'landscape' | 'portrait' }): boolean;
    getBrightness(): number;
    setBrightness(light: { percent: number }): void;
    getVolume(): number;
    setVolume(sound: { percent: number }): void;
  };
  toApp: {
    /** The first call of all tells everything, later ones what has changed. */
    platform(traits: Partial<PlatformTraits>): void;
    /** Opens a container above all others, with a first page of that name. */
    openContainer(page: ContainerPage): void;
    closeContainer(container: { id: string }): void;
    /** The back key was pressed. */
    back(): void;
  };
}

/** What the page can't find out by itself. */
export interface PlatformTraits {
  /**
   * On an iPhone the page sets a maximum scale, or text fields would zoom in. A web view that sets
   * `ignoresViewportScaleLimits` lets its users zoom by hand all the same.
   */
  readonly os: 'android' | 'ios';
  /** The text size that the user has chosen for the whole phone, 1 being the usual one. */
  readonly textScale: number;
  /** How loud the app is, from 0 to 1, on a phone that can't make its own sound quieter. */
  readonly volume: number;
  readonly network: NetworkState;
  readonly lifecycle: LifecycleState;
  /** How far system bars and camera reach into the app at its top and bottom, in pixels. */
  readonly safeArea: { readonly top: number; readonly bottom: number };
}

export type NetworkState = 'wifi' | 'mobile' | 'none';

/** From the foreground away: shown, losing the user's attention, hidden, about to end. */
export const lifecycleStates = ['resumed', 'inactive', 'paused', 'detached'] as const;
export type LifecycleState = (typeof lifecycleStates)[number];

/** What the user may allow, by the codes of the phone's permission service. */
export const PermissionGroup = {
  contacts: 2,
  /** The album of an iPhone. */
  photos: 9,
  /** The album of an Android phone. */
  storage: 14,
  notification: 16,
} as const;
export type PermissionGroup = (typeof PermissionGroup)[keyof typeof PermissionGroup];

export const PermissionStatus = {
  /** On an iPhone for good. */
  denied: 0,
  granted: 1,
  /** The user can't change it. */
  restricted: 2,
  /** The user has not been asked yet. */
  unknown: 3,
  /** Denied for good. */
  neverAskAgain: 4,
} as const;
export type PermissionStatus = (typeof PermissionStatus)[keyof typeof PermissionStatus];

export interface SystemBarsLook {
  /** What stands on them: dark on light pages, light on dark ones. */
  readonly style: 'dark' | 'light';
  /** The status bar at the top, the navigation bar at the bottom. */
  readonly visible: readonly ('top' | 'bottom')[];
}

export interface ContainerPage {
  /** The container's own; a page can be open in several. */
  readonly id: string;
  readonly name: string;
  readonly params: Record<string, unknown>;
}
