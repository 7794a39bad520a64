import { ULog } from '../shell/plugins/ulog';
import type { FeedLog } from './config_manger';

/** Writes what feeds report to the host's log. */
export const FeedLogImp: FeedLog = {
  responseLog(body, statusCode) {
    ULog.i('FeedLog', `Feed response: ${body ?? null}   statusCode:  ${statusCode ?? null}`);
  },

  errorLog(error) {
    console.info(`Feed error:  ${error}`);
    ULog.i('FeedLog', error);
  },
};
