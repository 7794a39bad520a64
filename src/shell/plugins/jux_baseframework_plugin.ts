import { MethodChannel } from '../../platform/channels/method_channel';
import { map, text } from '../../toolkit/record';

const channel = new MethodChannel('jux_baseframework_plugin');

/** What the host knows of the device and the installed app, and its cipher. */
export const JuxBaseframeworkPlugin = {
  /** The device's id. */
  getXdvid: () => ask(text('getXdvid')),

  /** The values of client parameters, asked for by their codes of two letters each: "svos". */
  getZQParam: (keys: string) =>
    ask(map('getZQParam'), { keys }) as Promise<Record<string, string> | undefined>,

  /** Fills in the client parameters that an address has placeholders for. */
  expandZQParam: (url: string) => ask(text('expandZQParam'), { url }),

  encStringBase64: (data: string) => ask(text('encStringBase64'), { data }),
  decStringBase64: (data: string) => ask(text('decStringBase64'), { data }),

  /** Crashes the host, to try out what happens then. */
  nativeCrash: async () => void (await channel.invokeMethod('nativeCrash')),
};

/** Calls the method of the answer's key. An answer of another kind fails, none is no value. */
async function ask<Answer>(answer: { key: string; read(json: unknown): Answer }, args?: unknown) {
  const json = await channel.invokeMethod(answer.key, args);
  return json === null ? undefined : answer.read(json);
}
