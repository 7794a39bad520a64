import { encodeBase64 } from '../../platform/encode_base64';

/** What is shared, in the numbers that the host's share component knows. */
export const ShareContentType = { WEB_PAGE: 0 } as const;
export type ShareContentType = (typeof ShareContentType)[keyof typeof ShareContentType];

/** Where in the chat app it is shown. */
export const ShareScene = { WECHAT_FRIEND: 0, WECHAT_TIMELINE: 1 } as const;
export type ShareScene = (typeof ShareScene)[keyof typeof ShareScene];

/** A link to share, with what its card shows. */
export interface ShareContentData {
  readonly contentType: ShareContentType;
  /** The line under the title. */
  readonly content: string;
  readonly title: string;
  readonly shareUrl: string;
  readonly pageUrl: string;
  /** A small PNG picture. */
  readonly thumbData?: Uint8Array;
  readonly scene: ShareScene;
}

/** The form in which the host takes it. */
export function toMap({ thumbData, ...data }: ShareContentData) {
  return {
    contentType: data.contentType,
    content: data.content,
    title: data.title,
    shareUrl: data.shareUrl,
    pageUrl: data.pageUrl,
    imageData: '',
    thumbData: thumbData ? encodeBase64(thumbData) : '',
    scene: data.scene,
  };
}
