import { device } from '../../platform/device';
import { BasePlugin } from './base_plugin';
import { type ShareContentData, toMap } from './share_content_data';

const methods = { WECHAT: 'shareToWechat', QQ: 'shareToQQ' } as const;

export type ThirdpartySocialPlatform = keyof typeof methods;

/** The chat clients that the host can look for, by its numbers. */
export const ZQSharedType = { WeChat: 0 } as const;
export type ZQSharedType = (typeof ZQSharedType)[keyof typeof ZQSharedType];

/** Hears how the sharing went: the entry "result" is true when it is done. */
type ShareCallback = (answer: Record<string, unknown> | undefined) => void;

/** The host's share component. */
class JuxSharePlugin extends BasePlugin {
  constructor() {
    super('jux_share_plugin');
  }

  /** Completes as soon as the host has taken the request; `fun` hears how it went. */
  async shareToThirdPlatform(
    platform: ThirdpartySocialPlatform,
    shareContentData: ShareContentData,
    { fun }: { fun?: ShareCallback } = {},
  ) {
    const callback = (answer?: Record<string, unknown>) => {
      console.info(`share ret=${JSON.stringify(answer)}`);
      fun?.(answer);
      return false;
    };
    await this.invokeMethodWithCallback(methods[platform], callback, toMap(shareContentData));
  }

  /** Whether the client can be shared to. Only an iPhone is asked. */
  async isSupport(type: ZQSharedType) {
    return !device.isIos || this.invokeMethod<boolean>('isSupport', { type });
  }
}

export const juxSharePlugin = new JuxSharePlugin();
