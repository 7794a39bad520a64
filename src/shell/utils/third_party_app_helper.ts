import { ZQSharedType } from '../../platform/host_api/share_channel';
import { juxSharePlugin } from '../plugins/jux_share_plugin';

let isWeChatInstalled: boolean | null = null;

export const ThirdPartyAppHelper = {
  /** Asks the host until it has told, and keeps that for as long as the app runs. */
  async checkWeChatInstalled() {
    isWeChatInstalled ??= await juxSharePlugin.isSupport(ZQSharedType.WeChat);
    return isWeChatInstalled ?? false;
  },
};
