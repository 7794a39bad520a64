import { MethodChannel } from '../../platform/channels/method_channel';
import { map, text } from '../../toolkit/record';

const channel = new MethodChannel('jux_baseframework_plugin');

/** What the host knows of the device and the installed app, and its cipher. */
export const JuxBaseframeworkPlugin = {
  /** The device's id. */
  getXdvid: () => check(text('getXdvid'), channel.invokeMethod('getXdvid')),

  /** The values of client parameters, asked for by their codes of two letters each: "svos". */
  getZQParam: (keys: string) =>
    check(map('getZQParam'), channel.invokeMethod('getZQParam', { keys })),

  /** Fills in the client parameters that an address has placeholders for. */
  expandZQParam: (url: string) =>
    check(text('expandZQParam'), channel.invokeMethod('expandZQParam', { url })),

  encStringBase64: (data: string) =>
    check(text('encStringBase64'), channel.invokeMethod('encStringBase64', { data })),

  decStringBase64: (data: string) =>
    check(text('decStringBase64'), channel.invokeMethod('decStringBase64', { data })),

  /** Crashes the host, to try out what happens then. */
  nativeCrash: () => channel.invokeMethod('nativeCrash'),
};

/** An answer of another kind fails, none is no value. */
async function check<Answer>(kind: { read(json: unknown): unknown }, call: Promise<Answer>) {
  const answer = await call;
  if (answer === null) return undefined;
  kind.read(answer);
  return answer;
}
