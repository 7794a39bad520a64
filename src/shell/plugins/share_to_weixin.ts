import { ShareContentType, ShareScene } from '../../platform/host_api/share_channel';
import { lifecycle } from '../../platform/lifecycle';
import { juxSharePlugin } from './jux_share_plugin';
import type { ShareContentData } from './share_content_data';

type LinkCard = Pick<ShareContentData, 'title' | 'content' | 'thumbData'> & { scene?: ShareScene };

/** What the user is sending, until the answer comes or they are back without one. */
let current: Promise<boolean> | undefined;
lifecycle.subscribe((state) => {
  if (state === 'resumed') current = undefined;
});

/**
 * Lets the user send a link with WeChat, by default to a friend. Completes with whether they have:
 * never, if they stay there. Whoever waits for that does so with `untilBack`. A link that comes while
 * they send another one, as from a slow server, isn't laid over that, and not sent.
 */
export async function shareToWeixin(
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
  if (current) return false;
  const sharing: Promise<boolean> = new Promise<boolean>((resolve, reject) => {
    const fun = (answer?: Record<string, unknown>) => resolve(answer?.result === true);
    juxSharePlugin.shareToThirdPlatform('WECHAT', content, { fun }).catch(reject);
  }).finally(() => {
    // The answer may come after the user is back and sends another one.
    if (current === sharing) current = undefined;
  });
  current = sharing;
  return sharing;
}

/** Completes with the sharing, or when the user is back without an answer. */
export async function untilBack(sharing: Promise<unknown>) {
  let unsubscribe = () => {};
  const isBack = new Promise<void>((resolve) => {
    unsubscribe = lifecycle.subscribe((state) => state === 'resumed' && resolve());
  });
  await Promise.race([sharing, isBack]).finally(unsubscribe);
}
