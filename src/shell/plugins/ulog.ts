import { JuxUlogPlugin } from './jux_ulog_plugin';

/** Writes to the host's log, each line under the name of the class or page that it is about. */
export const ULog = {
  i: JuxUlogPlugin.info,
  d: JuxUlogPlugin.debug,
};
