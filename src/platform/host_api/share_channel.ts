import type { Later } from './patterns';

export interface ShareChannel {
  toHost: {
    // They answer whether the user has sent the link.

    shareToWechat(link: SharedLink): Later<{ result: boolean }>;
    shareToQQ(link: SharedLink): Later<{ result: boolean }>;
    /** Only on an iPhone: whether the phone has that chat app. */
    isSupport(app: { type: ZQSharedType }): boolean;
  };
}

export interface SharedLink {
  readonly contentType: ShareContentType;
  readonly title: string;
  /** The line under the title. */
  readonly content: string;
  readonly shareUrl: string;
  readonly pageUrl: string;
  /** A small PNG picture in Base64, or empty. */
  readonly thumbData: string;
  /** Always empty. */
  readonly imageData: string;
  readonly scene: ShareScene;
}

export const ZQSharedType = { WeChat: 0 } as const;
export type ZQSharedType = (typeof ZQSharedType)[keyof typeof ZQSharedType];

export const ShareContentType = { WEB_PAGE: 0 } as const;
export type ShareContentType = (typeof ShareContentType)[keyof typeof ShareContentType];

/** Where in the chat app it is shown. */
export const ShareScene = { WECHAT_FRIEND: 0, WECHAT_TIMELINE: 1 } as const;
export type ShareScene = (typeof ShareScene)[keyof typeof ShareScene];
