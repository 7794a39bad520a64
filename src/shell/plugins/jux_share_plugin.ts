import { device } from '../../platform/device';
import type { ZQSharedType } from '../../platform/host_api/share_channel';
import { BasePlugin } from './base_plugin';
import { type ShareContentData, toMap } from './share_content_data';

const methods = { WECHAT: 'shareToWechat', QQ: 'shareToQQ' } as const;

export type ThirdpartySocialPlatform = keyof typeof methods;

/** Hears how the sharing went: the entry "result" is true when it is done. */
type ShareCallback = (answer: { result: boolean } | undefined) => void;

/** The host's share component. */
class JuxSharePlugin extends BasePlugin<'jux_share_plugin'> {
  constructor() {
    super('jux_share_plugin');
  }

  /** Completes as soon as the host has taken the request; `fun` hears how it went. */
  async shareToThirdPlatform(
    platform: ThirdpartySocialPlatform,
    shareContentData: ShareContentData,
    { fun }: { fun?: ShareCallback } = {},
  ) {
    const callback = (answer?: { result: boolean }) => {
      console.info(`share ret=${JSON.stringify(answer)}`);
      fun?.(answer);
      return false;
    };
    await this.invokeMethodWithCallback(methods[platform], callback, toMap(shareContentData));
  }

  /** Whether the client can be shared to. Only an iPhone is asked. */
  async isSupport(type: ZQSharedType) {
    return !device.isIos || this.invokeMethod('isSupport', { type });
  }
}

export const juxSharePlugin = new JuxSharePlugin();
