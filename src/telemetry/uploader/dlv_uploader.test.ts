/*
 * Feeds upload data to a DlvUploader and checks the records that reach the host's reporter. Each
 * test gets a fresh uploader, because a successful init takes effect only once and frame rates add
 * up. The handler keeps the arguments of init apart from the reports and can be made to fail. The
 * uploader doesn't wait for a report to be answered, so the tests poll for them.
 */
import { beforeEach, expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import type { BaseUploadData } from '../monitor/base_data';
import { pageInfoCenter } from '../monitor/page_info_center';
import { PageUploadData } from '../monitor/page_recorder';
import { RequestUploadData } from '../monitor/request_recorder';
import { ExceptionUploadData } from '../rendering/exception_upload_data';
import { FpsUploadData, JankUploadData } from '../rendering/frame_data';
import { PageTimeData, TimeUploadData } from '../rendering/page_time_data';
import { ScrollUploadData } from '../rendering/scroll_data';
import { DlvUploader } from './dlv_uploader';

interface Report {
  readonly logType: string;
  readonly data: Record<string, string>;
}

const settings = { appId: 'nestlog', appSecret: 'secret', bid: 'vog_flarn', flarnVersion: '19' };

let uploader: DlvUploader;
let inits: unknown[];
let reports: Report[];
let isReporterBroken: boolean;

beforeEach(() => {
  uploader = new DlvUploader();
  inits = [];
  reports = [];
  isReporterBroken = false;
  connectTestHost().handle('zq.flarn.io/appMonitor', (method, args) => {
    if (isReporterBroken) throw new Error('broken');
    if (method === 'init') inits.push(args);
    else reports.push(args as Report);
  });
});

/**
 * The 12.7 is reported as 12: the fraction is cut off, not rounded.
 */
const answer = { method: 'GET', status: 200, statusText: '', headers: new Headers(), spent: 12.7 };
const getRequest = (path: string, status = 200) =>
  new RequestUploadData({ ...answer, status, url: new URL(path, 'http://a.test:8080') });

test('records wait for the reporter, the last of them, and go out in their order', async () => {
  const report = (message: string) =>
    uploader.upload(new ExceptionUploadData(message, undefined, 'Error'));
  // The queue holds 500. These 501 push out 0, then "later" pushes out 1 and "last" pushes out 2,
  // so 3 is the oldest left.
  for (let number = 0; number < 501; number++) report(String(number));
  isReporterBroken = true;
  await expect(uploader.init(settings)).rejects.toThrow('broken');
  report('later');

  isReporterBroken = false;
  const init = uploader.init(settings);
  // The start still waits for its answer, so this record joins the queue and goes out before
  // "after".
  report('last');
  await init;
  report('after');
  // Once started, init returns at once, so inits keeps its one entry.
  await uploader.init(settings);

  await expect.poll(() => reports).toHaveLength(501);
  const messages = reports.map(({ data }) => data.w_msg);
  expect(messages[0]).toBe('Error|3');
  expect(messages.slice(-4)).toEqual(['Error|500', 'Error|later', 'Error|last', 'Error|after']);
  expect(inits).toEqual([
    { appId: 'nestlog', appSecret: 'secret', prd: '', bver: '', uid: '', intl: false },
  ]);
});

test('every record tells its page and where it comes from', async () => {
  await uploader.init({ ...settings, rel: '', commonParams: { w_bid: 'other', extra: null } });
  const names = [
    undefined,
    '/flarn/a',
    '/flarn/a?b=1?2',
    '/login?thirdPartyToken=t&type=3&openID=o',
    '/login?type=3&openID=o/_/Popup',
  ];
  for (const pageName of names) {
    pageInfoCenter.pushPageInfo({ pageName, pageCount: 2 });
    uploader.upload(new PageUploadData());
  }
  await expect.poll(() => reports).toHaveLength(5);
  expect(reports[0]).toEqual({
    logType: 'flupv',
    data: {
      k_crver: '19',
      crver: '19',
      wk_engine_ver: '',
      log_src: 'flarn',
      sdk_ver: '1.0.8',
      w_bid: 'other',
      w_url: '',
      w_rel: '',
      wl_pgcnt: '2',
      extra: 'null',
    },
  });
  // The name is split at its first question mark. Parameters with token or openid in their names
  // are left out, whatever the case of the letters. The popup suffix stays, though it directly
  // follows one of them.
  expect(reports.slice(1).map(({ data }) => [data.w_url, data.w_query])).toEqual([
    ['/flarn/a', undefined],
    ['/flarn/a', 'b=1?2'],
    ['/login', 'type=3'],
    ['/login', 'type=3/_/Popup'],
  ]);
});

/**
 * Reported as distances from start: 11 - 10 gives 1 for wl_st, and so on up to 4 for wl_tti.
 */
const moments = { start: 10, appStart: 11, firstFrame: 12, firstContentful: 13, interactive: 14 };
/**
 * The picture is judged by the address in url, not by the path /media. That parameter is itself
 * left out, hence the empty w_param.
 */
const storedPicture = `/media?url=${encodeURIComponent('https://storage.test/c.jpg?sign=s')}`;
const fluapi = { w_rc: '200', w_rt: '12', w_method: 'GET', w_msg: 'status 200', w_param: '' };

// Where the last column is undefined, the first is a mere title and nothing must be reported. The
// long message is cut to 500 characters: 19 before the x's and 481 of them.
test.each<[string, () => BaseUploadData, Record<string, string> | undefined]>([
  [
    'fluperf',
    () => new TimeUploadData(new PageTimeData(moments), true),
    { wl_st: '1', wl_fp: '2', wl_fcp: '3', wl_tti: '4', wk_first_start: '1' },
  ],
  [
    'fpsblock',
    () => new JankUploadData(30, -1, 12.5),
    { wl_fps: '30.0', wk_start_offset: '-1', wk_end_offset: '12.5' },
  ],
  [
    'fluerr',
    () => new ExceptionUploadData(new Error('x'.repeat(600)), 'at a', 'ErrorWidget'),
    { w_type: '0', w_msg: `ErrorWidget|Error: ${'x'.repeat(481)}`, stack: 'at a' },
  ],
  [
    'fluapi',
    () => getRequest('/family?id=1&invite_code=2#top'),
    { ...fluapi, w_res: 'http://a.test:8080/family', w_param: 'id=1' },
  ],
  [
    'flures',
    () => getRequest('/a.b/c.JPG;v=1', 404),
    {
      w_type: '1',
      w_res: 'http://a.test:8080/a.b/c.JPG;v=1',
      w_rc: '404',
      w_rt: '12',
      w_method: 'GET',
      w_param: '',
    },
  ],
  ['a picture that came', () => getRequest('/c.jpg'), undefined],
  [
    'flures',
    () => getRequest(storedPicture, 404),
    { w_res: 'https://storage.test/c.jpg', w_param: '' },
  ],
  ['scrolling without a frame rate', () => new ScrollUploadData(1, 2), undefined],
])('%s', async (logType, create, data) => {
  await uploader.init(settings);
  uploader.upload(create());
  // Reports go out in order, so once this one has come, nothing from the datum before it is still
  // due. If that gave no report, this is also the first.
  uploader.upload(new PageUploadData());
  await expect.poll(() => reports.at(-1)?.logType).toBe('flupv');
  const [first] = reports;
  expect(first?.logType).toBe(data ? logType : 'flupv');
  expect(first?.data).toMatchObject(data ?? {});
});

test('the mean of all frame rates goes out with what a page has scrolled', async () => {
  await uploader.init(settings);
  // NaN and Infinity are skipped, so the mean is (50 + 60) / 2 = 55. Rates send nothing by
  // themselves, which is why only one report comes.
  for (const rate of [50, Number.NaN, Number.POSITIVE_INFINITY, 60]) {
    uploader.upload(new FpsUploadData(rate, true));
  }
  uploader.upload(new ScrollUploadData(1, 2));
  await expect.poll(() => reports).toHaveLength(1);
  expect(reports[0]).toMatchObject({
    logType: 'fpsavg',
    data: { wk_scolling: '1', wl_fps: '55.0', c1: '2' },
  });
});
