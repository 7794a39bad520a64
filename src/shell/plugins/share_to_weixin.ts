import { ShareContentType, ShareScene } from '../../platform/host_api/share_channel';
import { lifecycle } from '../../platform/lifecycle';
import { juxSharePlugin } from './jux_share_plugin';
import type { ShareContentData } from './share_content_data';

type LinkCard = Pick<ShareContentData, 'title' | 'content' | 'thumbData'> & { scene?: ShareScene };

/**
 * Lets the user send a link with WeChat, by default to a friend. Completes with whether they have:
 * never, if they stay there. Whoever waits for that does so with `untilBack`.
 */
export function shareToWeixin(
  url: string,
  { scene = ShareScene.WECHAT_FRIEND, ...card }: LinkCard,
) {
  const content = {
    contentType: ShareContentType.WEB_PAGE,
    ...card,
    scene,
    shareUrl: url,
    pageUrl: url,
  };
  return new Promise<boolean>((resolve, reject) => {
    const fun = (answer?: Record<string, unknown>) => resolve(answer?.result === true);
    juxSharePlugin.shareToThirdPlatform('WECHAT', content, { fun }).catch(reject);
  });
}

/** Completes with the sharing, or when the user is back without an answer. */
export async function untilBack(sharing: Promise<unknown>) {
  let unsubscribe = () => {};
  const isBack = new Promise<void>((resolve) => {
    unsubscribe = lifecycle.subscribe((state) => state === 'resumed' && resolve());
  });
  await Promise.race([sharing, isBack]).finally(unsubscribe);
}
