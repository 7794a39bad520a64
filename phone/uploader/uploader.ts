import { ChangeNotifier } from '../../src/platform/change_notifier';
import {
  type UploadBatch,
  type UploadReport,
  UploadState,
} from '../../src/platform/host_api/upload_channel';
import type { App } from '../app';
import type { Account } from '../components/account';
import type { EventLog } from '../event_log';
import type { Settings } from '../settings';
import { findFile, type MediaFiles } from './find_file';
import { hashFile } from './hash_file';
import { RecordStore } from './record_store';
import { dropFile, keepTrying, sendFile } from './send_file';
import { UploadCalls, UploadFailure } from './upload_calls';
import { createRecords, createReport, type UploadRecord } from './upload_record';

const channel = 'jux_qiv_plugin';

/** From one start of the app or login to the next. */
interface Period {
  readonly ticket?: string;
  /** Who is logged in, or was last: the app may hear of a logout late. */
  readonly uid?: string;
}

/** A record that is to be sent, or was until it was paused. */
interface Upload {
  readonly record: UploadRecord;
  isPaused: boolean;
  /** Its way to the server, while it is on it. */
  run?: AbortController;
  /** Until when its time on the way has been counted. */
  countedAt: number;
  /** While its file is being hashed. */
  hash?: Promise<string>;
}

/**
 * Brings the files of the app's moments to the server, those of the newest moment first. After a
 * start of the app and after a login all of them rest until the app resumes them.
 */
export class Uploader extends ChangeNotifier<void> {
  readonly #records = new RecordStore();
  readonly #calls: UploadCalls;
  readonly #uploads = new Map<string, Upload>();
  /** How many files are sent at a time. */
  #width = 0;
  #period: Period = {};
  #appEnd = new AbortController();
  /** The last of the app's calls, which run one after the other. */
  #lastCall: Promise<unknown> | undefined;

  constructor(
    private readonly app: App,
    private readonly log: EventLog,
    private readonly settings: Settings,
    private readonly account: Account,
    private readonly gallery: MediaFiles,
  ) {
    super();
    this.#calls = new UploadCalls(settings, account);
    app.serve(channel, {
      setupConfig: (configuration) => {
        this.#calls.addresses = configuration;
        this.#setWidth(configuration.CONFIG_THREAD_COUNT);
      },
      setupRealTimeConifg: ({ maxCount }) => this.#setWidth(maxCount),
      createUpload: (batch) => this.#inTurn((period) => this.#create(batch, period)),
      handleUpload: ({ action, record_ids: ids }) =>
        this.#inTurn((period) =>
          action === 'pause' ? this.#pause(ids) : this.#resume(ids, period),
        ),
      deleteUpload: ({ record_ids: ids }) => this.#inTurn(() => this.#delete(ids)),
    });
    app.resets.subscribe(() => this.#endApp());
    account.subscribe(() => this.#followAccount());
    settings.subscribe(() => this.#followNetwork());
    this.#followAccount();
  }

  /** How many records the phone has, and those that have changed last. */
  getLatest(count: number) {
    return this.#records.getLatest(count);
  }

  /**
   * Of several tabs only one works on the records: the first whose app has asked for it, until that
   * app ends. The calls of the others wait.
   */
  #inTurn<Result>(step: (period: Period) => Result | Promise<Result>) {
    const period = this.#period;
    this.#lastCall ??= holdLock(this.#appEnd.signal);
    const call = this.#lastCall.then(() => step(period));
    this.#lastCall = call.catch(() => {});
    return call;
  }

  async #create({ pause, data }: UploadBatch, period: Period) {
    let records = period.uid ? createRecords(data, period.uid) : [];
    try {
      await this.#records.write(records);
    } catch (error) {
      this.#logFailure(error);
      records = [];
    }
    const isWanted = !pause && period.ticket && period === this.#period;
    if (isWanted) for (const record of records) this.#add(record);
    // The app can't know a record before it has the answer.
    setTimeout(() => this.#fill());
    this.notify();
    return {
      data: data.map(({ ext_info: { is_video_cover } }, index) => ({
        record_id: records[index]?.record_id ?? '',
        ext_info: { is_video_cover },
      })),
    };
  }

  #pause(ids: readonly string[]) {
    for (const id of ids) {
      const upload = this.#uploads.get(id);
      if (!upload) continue;
      upload.isPaused = true;
      stop(upload);
    }
    this.#fill();
  }

  async #resume(ids: readonly string[], period: Period) {
    const stored = await this.#records.read(ids);
    if (period !== this.#period) return;
    const records = new Map(stored.map((record) => [record.record_id, record]));
    for (const id of ids) {
      const record = this.#uploads.get(id)?.record ?? records.get(id);
      if (!record) {
        this.#tell({ ...createReport(id), state: UploadState.Failed, fail_msg: 'Unknown record' });
      } else if (record.report.state === UploadState.Uploaded) {
        this.#tell(record.report);
      } else if (period.ticket && record.uid === period.uid) {
        const upload = this.#uploads.get(id) ?? this.#add(record);
        upload.isPaused = false;
        if (record.report.state === UploadState.Failed) this.#beginAnew(upload);
      }
    }
    this.#fill();
  }

  #beginAnew(upload: Upload) {
    stop(upload);
    const { record } = upload;
    // What the server has refused may be another file by now.
    if (record.report.fail_code !== 0) record.hash = undefined;
    record.report = createReport(record.record_id, record.request);
    this.#tell(record.report);
  }

  async #delete(ids: readonly string[]) {
    const records = await this.#records.read(ids);
    const covers = await this.#records.read(records.flatMap(({ cover_id }) => cover_id ?? []));
    records.push(...covers);
    for (const { record_id } of records) {
      const upload = this.#uploads.get(record_id);
      if (upload) stop(upload);
      this.#uploads.delete(record_id);
    }
    await this.#records.delete(records.map(({ record_id }) => record_id));
    this.notify();
    this.#fill();
    const { ticket, uid } = this.#period;
    for (const { upload_id, hash, report, ...record } of records) {
      const isUnfinished = upload_id && hash && report.state !== UploadState.Uploaded;
      if (!isUnfinished || !ticket || uid !== record.uid) continue;
      const content = { parent_id: record.request.parent_id, hash: hash.sha256 };
      dropFile(this.#calls, content, upload_id).catch((error) => this.#logFailure(error));
    }
  }

  #add(record: UploadRecord) {
    const upload: Upload = { record, isPaused: false, countedAt: 0 };
    this.#uploads.set(record.record_id, upload);
    return upload;
  }

  #setWidth(width: number) {
    this.#width = width;
    this.#fill();
  }

  #followAccount() {
    const { ticket, profile } = this.account;
    if (ticket === this.#period.ticket) return;
    this.#period = { ticket, uid: profile?.uid ?? this.#period.uid };
    for (const upload of this.#uploads.values()) {
      upload.isPaused = true;
      stop(upload);
    }
  }

  #followNetwork() {
    if (this.settings.values.network === 'none') this.#uploads.forEach(stop);
    else this.#fill();
  }

  #endApp() {
    this.#appEnd.abort();
    this.#appEnd = new AbortController();
    this.#lastCall = undefined;
    this.#period = { ...this.#period };
    this.#uploads.forEach(stop);
    this.#uploads.clear();
  }

  /** Sends as many files as may be sent now. */
  #fill() {
    if (this.settings.values.network === 'none') return;
    let free = this.#width;
    for (const { run } of this.#uploads.values()) if (run) free--;
    for (; free > 0; free--) {
      const next = this.#findNext();
      if (!next) return;
      void this.#run(next);
    }
  }

  #findNext() {
    const getTime = ({ record }: Upload) => record.request.parent_time ?? 0;
    let next: Upload | undefined;
    for (const upload of this.#uploads.values()) {
      const isWaiting = !upload.run && !upload.isPaused;
      if (isWaiting && (!next || getTime(upload) > getTime(next))) next = upload;
    }
    return next;
  }

  async #run(upload: Upload) {
    const { record } = upload;
    const run = new AbortController();
    upload.run = run;
    upload.countedAt = performance.now();
    if (record.report.state === UploadState.Created) {
      record.report = { ...record.report, state: UploadState.Started };
      this.#tell(record.report);
    }
    const end = await this.#send(upload, run.signal);
    if (run.signal.aborted) return;
    record.report = { ...record.report, ...end };
    addTime(upload);
    const isSaved = await this.#save(upload);
    if (run.signal.aborted) return;
    upload.run = undefined;
    upload.isPaused = true;
    if (isSaved) this.#uploads.delete(record.record_id);
    this.#tell(record.report);
    this.#fill();
  }

  /** Gives what there is to report of the file's end. */
  async #send(upload: Upload, signal: AbortSignal): Promise<Partial<UploadReport>> {
    const { record } = upload;
    const { space_id, parent_id } = record.request;
    try {
      const fid = await keepTrying(async (onProgress) => {
        const found = await findFile(this.gallery, record.request);
        if (!found) throw new UploadFailure(1, 'The phone no longer has the file');
        const { file, type: content_type } = found;
        const { size } = file;
        record.report = { ...record.report, total_size: size, content_type };
        const hash = await this.#hash(upload, file);
        const onBegin = async (uploadId: string) => {
          if (uploadId === record.upload_id) return;
          record.upload_id = uploadId;
          await this.#save(upload);
        };
        const description = { space_id, parent_id, hash, size, content_type };
        return sendFile(this.#calls, { description, file, onBegin, onProgress }, signal);
      }, signal);
      return { state: UploadState.Uploaded, fid };
    } catch (error) {
      const fail_code = error instanceof UploadFailure ? error.code : 0;
      return { state: UploadState.Failed, fail_code, fail_msg: (error as Error).message };
    }
  }

  /** Reads the whole file, but only once, also when it is paused meanwhile. */
  async #hash(upload: Upload, file: Blob) {
    const { record } = upload;
    if (record.hash?.size === file.size) return record.hash.sha256;
    upload.hash ??= hashFile(file).finally(() => {
      upload.hash = undefined;
    });
    const sha256 = await upload.hash;
    record.hash = { size: file.size, sha256 };
    await this.#save(upload);
    return sha256;
  }

  /** Tells whether it is on the disk. The upload goes on without: the server knows what it has. */
  async #save(upload: Upload) {
    const { record } = upload;
    // It has been deleted, or belongs to another tab by now.
    if (this.#uploads.get(record.record_id) !== upload) return false;
    record.changed_at = Date.now();
    try {
      await this.#records.write([record]);
    } catch (error) {
      this.#logFailure(error);
      return false;
    }
    this.notify();
    return true;
  }

  #tell(report: UploadReport) {
    this.app.tell(channel, 'onUploadStateChange', report);
  }

  #logFailure(error: unknown) {
    this.log.add('failure', channel, String(error));
  }
}

/** Takes a file from its way to the server. What the server has of it stays there. */
function stop(upload: Upload) {
  if (!upload.run) return;
  upload.run.abort();
  upload.run = undefined;
  addTime(upload);
}

/** Counts the time since it was counted last. */
function addTime(upload: Upload) {
  const { record, countedAt } = upload;
  upload.countedAt = performance.now();
  const total_time = record.report.total_time + Math.round(upload.countedAt - countedAt);
  record.report = { ...record.report, total_time };
}

/** Completes when no other tab holds the lock, and keeps it until the signal. */
function holdLock(signal: AbortSignal) {
  return new Promise<void>((resolve, reject) => {
    const hold = () => {
      resolve();
      return new Promise((end) => signal.addEventListener('abort', end));
    };
    navigator.locks.request('uploader', { signal }, hold).catch(reject);
  });
}
