import { ChannelError } from '../../platform/channels/channel_error';
import { MethodChannel } from '../../platform/channels/method_channel';

const levels = { debug: 1, info: 2 };
const minLevel = levels.info;

const channel = new MethodChannel('jux_ulog_plugin');

/** The host's log, which formats, stores and uploads the lines. Nobody waits for it. */
export const JuxUlogPlugin = {
  info: (tag: string, message: string) => log(levels.info, tag, message),
  debug: (tag: string, message: string) => log(levels.debug, tag, message),
  triggerUpload: () => send(channel.invokeMethod('triggerUpload')),
};

function log(level: number, tag: string, message: string) {
  if (level >= minLevel) send(channel.invokeMethod('printLog', { level, tag, message }));
}

function send(call: Promise<void>) {
  call.catch((error) => {
    // Without a host there is no log either.
    if (!(error instanceof ChannelError && error.code === ChannelError.disconnected)) throw error;
  });
}
