import { encodeBase64 } from '../../platform/encode_base64';
import type { SharedLink } from '../../platform/host_api/share_channel';

/** A link to share, with what its card shows. */
export interface ShareContentData extends Omit<SharedLink, 'imageData' | 'thumbData'> {
  /** A small PNG picture. */
  readonly thumbData?: Uint8Array;
}

/** The form in which the host takes it. */
export function toMap({ thumbData, ...data }: ShareContentData): SharedLink {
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
