import { MethodChannel } from './channels/method_channel';

const channel = new MethodChannel('host');

/** What the user has copied. The host has it: WebKit gives it to a page only in the turn of a tap. */
export const clipboard = {
  /** The copied text. It is empty too where the app may not read it. */
  readText: () => channel.invokeMethod('readClipboard').catch(() => ''),

  async writeText(text: string) {
    await channel.invokeMethod('writeClipboard', { text });
  },
};
