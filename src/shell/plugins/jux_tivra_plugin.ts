import { MethodChannel } from '../../platform/channels/method_channel';

const channel = new MethodChannel('jux_tivra_plugin');

/** The host's web view. */
export const JuxTivraPlugin = {
  /** Asks for the page only in a later turn, when the app has done what led there. */
  async openWebViewWithURL(url: string) {
    await new Promise((resolve) => setTimeout(resolve));
    await channel.invokeMethod('openWebViewWithURL', { url });
  },
};
