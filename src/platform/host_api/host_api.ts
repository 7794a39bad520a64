import type { AccountChannel } from './account_channel';
import type { DetectionChannel } from './detection_channel';
import type { GalleryChannel } from './gallery_channel';
import type {
  TextureChannel,
  TextureEvent,
  VideoChannel,
  VideoEndEvent,
  VideoEvent,
} from './page_channels';
import type { Events, Later } from './patterns';
import type { PhoneChannel } from './phone_channel';
import type { MonitorChannel, TrackChannel } from './report_channels';
import type { ShareChannel } from './share_channel';
import type { UploadChannel } from './upload_channel';

/**
 * All that the app and its host say to each other. Whoever writes a host begins here.
 *
 * The host shows the app's page in a web view, and does for it what a page can't. The page has to come
 * from the album's server, over HTTPS: stored pictures lie there at "/media", which wants a cookie. The
 * web view keeps what the page stores, and lets videos play within the page and start by themselves.
 * On an iPhone the page starts without a network only if the app's Info.plist lists the server under
 * "WKAppBoundDomains" and the web view has "limitsNavigationsToAppBoundDomains", without which that list
 * would keep injected scripts out.
 * `server/phone_api.ts` has the host's own calls to the server, for account, pushes and cipher.
 *
 * Both talk over one line that carries texts. The page offers a port for it (`channels/host_port.ts`),
 * which a script takes that the host has injected before those of the page. When the page loads anew, it
 * offers another port and counts its calls from the start: answers to the old page must not reach it.
 *
 * Each text is a message in JSON (`Message` in `channels/messenger.ts`). A call goes to a method of a
 * channel, with one value or null, and always gets an answer: null where there is nothing to say, or a
 * failure, which has the code "not_implemented" for a method that isn't there.
 *
 * `toHost` has the methods that the host answers, `toApp` those that the app does. An answer of the
 * type `Later` comes in a call of its own. Once the line is there, the host calls `platform`, `doJobs`
 * and `openContainer`, in this order. The first page is called "/flarn/flarnFragment".
 */
export interface HostApi {
  // The phone, and the app on it

  /** The phone itself: its screen, files and permissions, and what the user does to the app. */
  host: PhoneChannel;

  /** Has the app do the jobs that belong to its start. */
  jux_start_up_process: {
    toHost: { jobsFinished(): void };
    toApp: { doJobs(): void };
  };

  /** Opens the app's pages, by paths such as "/flarn/gallery". */
  'zq.flarn.io/router': {
    toHost: {
      /** The app takes paths from now on. */
      channelReady(): void;
    };
    toApp: { open_page(page: { path: string; params: Record<string, string> }): void };
  };

  /** Tells the app's pages of events, which have the names of the app's own (`AppEvents`). */
  'zq.flarn.io/broadcast': Events<{ key_event: string; key_data?: Record<string, unknown> }>;

  'zq.flarn.io/broadcast.native': {
    toHost: {
      /**
       * The app follows links from now on. The parameters of one that has opened it are broadcast as
       * "ZQLINK_SEND_BIZ_PARAM".
       */
      channelReady(): void;
    };
  };

  'zq.flarn.io/app_manager': {
    toHost: {
      /** Only on Android, where the back key leaves the first page and the app stays alive. */
      moveToBackground(): boolean;
    };
  };

  /** What the host knows of the device and the installed app, and its cipher. */
  jux_baseframework_plugin: {
    toHost: {
      /**
       * The device's id, the same at each start. By another one the app knows that its data has moved to
       * another phone, so the host doesn't keep it where it would move along.
       */
      getXdvid(): string;
      /**
       * Client parameters, percent-encoded, by their codes of two letters. "svoschve" asks for four: the
       * app's build, the phone's model, the shop that the app has come from, and its version. The build
       * of the shops is "app". With any other one the app shows its developers' tools.
       */
      getZQParam(codes: { keys: string }): Record<string, string>;
      /** Fills them into an address, which has them as "$ve$" or all at once as "zq_param_str=svos". */
      expandZQParam(address: { url: string }): string;
      /** Encrypts a text for the server. */
      encStringBase64(text: { data: string }): string;
      /** Reads what the server has encrypted. */
      decStringBase64(text: { data: string }): string;
      /** Crashes the host, to try out what happens then. */
      nativeCrash(): void;
    };
  };

  /** Settings that can be changed from afar. The app asks anew, and need not hear "onCMSDataChanged". */
  jux_cms_plugin: {
    toHost: { getParamConfig(setting: { resCode: string; defaultValue: string }): string };
  };

  /** A web view above the app. */
  jux_tivra_plugin: { toHost: { openWebViewWithURL(page: { url: string }): void } };

  // The user, and whom they know

  /** Who uses the app. The host keeps the account and signs for it. */
  zq_account_plugin: AccountChannel;

  'plugins.flarn.io/jux_easy_contact_picker': {
    toHost: {
      /** The whole address book by first letter, "#" at the end. Fails while the app may not see it. */
      selectContactList(): PhoneContact[];
    };
  };

  /** Links for friends in the chat apps. */
  jux_share_plugin: ShareChannel;

  /**
   * Messages that the server pushes. The host keeps what comes for a user while the app is closed, or
   * the phone has no network. The app gets it later, each message once and the oldest first.
   */
  jux_hxm_plugin: {
    toHost: {
      /** Whether the host is connected to the server: 1 if so, else 0. */
      getNUbixState(): number;
      /** The app wants to hear when that changes. */
      addNUbixStateListener(): void;
      /** The app takes the messages of a channel. */
      addReceiver(receiver: { channelId: string }): void;
      /**
       * Connects a user to a channel, whose messages come from then on, first those that the host has
       * kept. The app takes no result for it that comes after the answer to the call itself.
       */
      online(user: {
        channelId: string;
        bizId: string;
        userId: string;
        disableSync: boolean;
      }): Later<{ result: boolean }>;
    };
    toApp: {
      onHxmMessageReceive(message: PushMessage): void;
      onNubixStateChange(change: { state: number }): void;
    };
  };

  // The user's photos and videos

  /** The phone's gallery. */
  jux_media_plugin: GalleryChannel;

  /** Finds out which photos and videos show a baby. */
  jux_kpx_plugin: DetectionChannel;

  /** Brings files to the server, also while the app is away. */
  jux_qiv_plugin: UploadChannel;

  // How the app does

  /** The app's log. The host keeps the lines. */
  jux_ulog_plugin: {
    toHost: {
      /** Level 1 is for details, 2 for news. */
      printLog(line: { level: number; tag: string; message: string }): void;
      /** Sends the log to the developers. */
      triggerUpload(): void;
    };
  };

  /** How the app is used. */
  'zq.flarn.io/userTrack': TrackChannel;

  /** How fast the app is, and what fails in it. */
  'zq.flarn.io/appMonitor': MonitorChannel;

  high_available: {
    toHost: {
      /** When the page that opens now was asked for, in epoch milliseconds as digits. */
      getStartTime(): string;
    };
  };

  // What draws among the page's own views, and can't be native. The page itself answers there.

  /** Pictures, each under an id. */
  'flarn.jux/textureImage': TextureChannel;
  [imageEvents: `flarn.jux/texture_image/imageEvents${number}`]: Events<TextureEvent>;

  /** Videos, each under an id. */
  'flarn.io/juxVideoPlayer': VideoChannel;
  [videoEvents: `flarn.io/videoPlayer/videoEvents${number}`]: Events<VideoEvent>;
  [endEvents: `flarn.io/videoPlayer/extendEvents${number}`]: Events<VideoEndEvent>;
}

export interface PhoneContact {
  readonly fullName: string;
  /** As it was typed in. */
  readonly phoneNumber: string;
  /** Under which the phone files the name: "A" to "Z", or "#". */
  readonly firstLetter: string;
}

export interface PushMessage {
  readonly channelId: string;
  readonly pushId: string;
  readonly appId: string;
  readonly data: string;
  readonly isSorted: boolean;
  readonly seq: number;
}
