import { BizImp } from '../feed/biz_imp';
import { ConfigManger } from '../feed/config_manger';
import { FeedLogImp } from '../feed/feed_log_imp';
import { HttpClient } from '../platform/http/http_client';
import { sendThroughProxy, VogProxy } from '../shell/network/vog_proxy';
import { FeedItem } from './feed_item';

/** What has to be set up before anybody reads a timeline. */
export const ScanDetectStartUp = {
  /** Timelines are feeds of moments. */
  initMomentFeed() {
    ConfigManger.init({
      itemType: FeedItem,
      feedLog: FeedLogImp,
      bizApi: BizImp,
      // The proxy comes last: the steps before it work on the real address.
      clientFactory: (options, interceptors) =>
        new HttpClient(
          options,
          VogProxy.proxyIp ? [...interceptors, sendThroughProxy(VogProxy.proxyIp)] : interceptors,
        ),
    });
  },
};
