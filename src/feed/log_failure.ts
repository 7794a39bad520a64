import { ConfigManger } from './config_manger';

/** Writes a failure to the feed log. */
export function logFailure(error: unknown) {
  const text =
    error instanceof Error ? `Message: ${error}            ${error.stack ?? null}` : String(error);
  ConfigManger.feedLog?.errorLog(text);
}
