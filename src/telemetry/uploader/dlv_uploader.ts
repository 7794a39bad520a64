import { MethodChannel } from '../../platform/channels/method_channel';
import { parseUrl } from '../../platform/parse_url';
import type { BaseUploadData } from '../monitor/base_data';
import type { ExceptionType } from '../monitor/base_event';
import { BaseUploader } from '../monitor/base_uploader';
import { type PageInfoData, popupSuffix } from '../monitor/page_info_data';
import { PageUploadData } from '../monitor/page_recorder';
import { RequestUploadData } from '../monitor/request_recorder';
import { ExceptionUploadData } from '../rendering/exception_upload_data';
import { FpsUploadData, JankUploadData } from '../rendering/frame_data';
import { TimeUploadData } from '../rendering/page_time_data';
import { ScrollUploadData } from '../rendering/scroll_data';

interface DlvRecord {
  readonly pageInfoData: PageInfoData;
  readonly logType: string;
  readonly data: Record<string, unknown>;
}

const defaultSettings = {
  /** What the reporter knows the app by. */
  appId: '',
  appSecret: '',
  /** The business. */
  bid: 'flarn_default',
  bver: '',
  /** Added to every record, in place of its own entries of the same names. */
  commonParams: {} as Readonly<Record<string, unknown>>,
  engineVersion: '',
  /** The version of the UI toolkit. */
  flarnVersion: '',
  intl: false,
  prd: '',
  rel: 'default',
  resourceJudger: dlvDefaultResourceJudger,
  /** The user or the device. */
  uid: '',
};

const errorCodes: Record<ExceptionType, number> = {
  ErrorWidget: 0,
  Exception: 1,
  Error: 2,
  BlankPage: 3,
};

/** How many records wait for the reporter at most. */
const queueLimit = 500;
/** The longest text of a record's entry. */
const textLimit = 500;

const channel = new MethodChannel('zq.flarn.io/appMonitor');

/** Sends what the monitor has measured to the host's reporter. */
export class DlvUploader extends BaseUploader {
  #settings = defaultSettings;
  #isInitialized = false;
  /** What came before the reporter was there, the oldest first. */
  #waitingRecords: DlvRecord[] = [];
  readonly #frameRates = { sum: 0, count: 0 };

  /** Starts the reporter, once. Without its answer this fails, and the records go on waiting. */
  async init(settings: Partial<typeof defaultSettings>) {
    if (this.#isInitialized) return;
    this.#settings = { ...defaultSettings, ...settings };
    const { appId, appSecret, prd, bver, uid, intl } = this.#settings;
    await channel.invokeMethod('init', { appId, appSecret, prd, bver, uid, intl });
    this.#isInitialized = true;
    for (const record of this.#waitingRecords) this.#send(record);
    this.#waitingRecords = [];
  }

  subscribedDataList() {
    return [
      TimeUploadData,
      FpsUploadData,
      ScrollUploadData,
      JankUploadData,
      ExceptionUploadData,
      PageUploadData,
      RequestUploadData,
    ];
  }

  upload(datum: BaseUploadData) {
    // A copy: while the record waits, the page may come to lie elsewhere.
    const pageInfoData = { ...datum.pageInfoData };
    const upload = (logType: string, data: DlvRecord['data']) =>
      this.#upload({ pageInfoData, logType, data });

    if (datum instanceof TimeUploadData) {
      upload('fluperf', {
        wl_st: datum.flarnStartTime,
        wl_fp: datum.firstFrameTime,
        wl_fcp: datum.firstContentfulTime,
        wl_tti: datum.interactTime,
        wk_first_start: datum.firstOpen ? '1' : '0',
      });
    } else if (datum instanceof PageUploadData) {
      upload('flupv', {});
    } else if (datum instanceof JankUploadData) {
      upload('fpsblock', {
        wl_fps: datum.fps.toFixed(1),
        wk_start_offset: datum.startOffset,
        wk_end_offset: datum.endOffset,
      });
    } else if (datum instanceof FpsUploadData) {
      if (!Number.isFinite(datum.avgFps)) return;
      this.#frameRates.sum += datum.avgFps;
      this.#frameRates.count++;
    } else if (datum instanceof ScrollUploadData) {
      const { sum, count } = this.#frameRates;
      if (sum === 0) return;
      upload('fpsavg', { wk_scolling: 1, wl_fps: (sum / count).toFixed(1), c1: datum.jankTime });
    } else if (datum instanceof ExceptionUploadData) {
      upload('fluerr', {
        w_type: errorCodes[datum.errorType],
        w_msg: `${datum.errorType}|${datum.error}`,
        stack: datum.errorStack,
      });
    } else if (datum instanceof RequestUploadData) {
      const { uri, method, message, status, spent, requestHeaders } = datum;
      const file = getFileUrl(uri);
      const type = this.#settings.resourceJudger(file, requestHeaders);
      const answer = {
        w_res: file.origin + file.pathname,
        w_rc: status,
        w_rt: spent,
        w_method: method,
      };
      const query = { w_param: removeSecrets(uri.search.slice(1)) };
      if (type < 0) upload('fluapi', { ...answer, w_msg: message, ...query });
      else if (status >= 400) upload('flures', { w_type: type, ...answer, ...query });
    }
  }

  #upload(record: DlvRecord) {
    if (this.#isInitialized) {
      this.#send(record);
      return;
    }
    this.#waitingRecords.push(record);
    if (this.#waitingRecords.length > queueLimit) this.#waitingRecords.shift();
  }

  #send({ pageInfoData, logType, data }: DlvRecord) {
    const entries = Object.entries({ ...data, ...this.#getCommonParams(pageInfoData) });
    const texts = entries.map(([key, value]) => [key, String(value ?? null).slice(0, textLimit)]);
    // What can't be reported is lost.
    channel.invokeMethod('dlvReport', { logType, data: Object.fromEntries(texts) }).catch(() => {});
  }

  #getCommonParams({ pageName = '', pageCount = 0 }: PageInfoData) {
    const { flarnVersion, engineVersion, bid, rel, commonParams } = this.#settings;
    const [, path = '', query] = /^([^?]*)(?:\?(.*))?$/s.exec(pageName) ?? [];
    return {
      k_crver: flarnVersion,
      crver: flarnVersion,
      wk_engine_ver: engineVersion,
      log_src: 'flarn',
      sdk_ver: '1.0.8',
      w_bid: bid,
      w_url: path,
      w_rel: rel,
      wl_pgcnt: pageCount,
      ...(query !== undefined && { w_query: removeSecrets(query) }),
      ...commonParams,
    };
  }
}

/** Gives 1 for pictures, of which only failures are reported, and -1 for all else. */
function dlvDefaultResourceJudger({ pathname }: URL, _headers: Headers): number {
  return /\.(jpe?g|png|gif|bmp|a?webp|svg)(;[^.]*)?$/i.test(pathname) ? 1 : -1;
}

/** Where the file lies that a request is for: stored ones come through the app's own server. */
function getFileUrl(uri: URL) {
  const url = uri.pathname === '/media' && uri.searchParams.get('url');
  return (url && parseUrl(url)) || uri;
}

/** Leaves out the parameters that let whoever reads them into an account or a family. */
function removeSecrets(query: string) {
  const isSecret = (parameter: string) => /^[^=]*(token|openid|code|invite|url)/i.test(parameter);
  // It belongs to the name of the page, not to the last parameter.
  const end = query.endsWith(popupSuffix) ? popupSuffix : '';
  const parameters = query.slice(0, query.length - end.length).split('&');
  return parameters.filter((parameter) => !isSecret(parameter)).join('&') + end;
}
