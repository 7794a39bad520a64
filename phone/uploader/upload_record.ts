import {
  type UploadReport,
  type UploadRequest,
  UploadState,
} from '../../src/platform/host_api/upload_channel';

/** What the phone keeps of a file, also once it has arrived. */
export interface UploadRecord {
  readonly record_id: string;
  /** Whose file it is. Nobody else's account sends it. */
  readonly uid: string;
  /** A video's cover goes with it. */
  readonly cover_id: string | undefined;
  readonly request: UploadRequest;
  report: UploadReport;
  hash?: { readonly size: number; readonly sha256: string };
  /** Under which the server takes the file. */
  upload_id?: string;
  /** Epoch milliseconds. */
  changed_at: number;
}

/** The report on a file that waits. Nothing is known of its moment when the record is unknown. */
export function createReport(record_id: string, request?: UploadRequest): UploadReport {
  return {
    space_id: request?.space_id ?? '',
    parent_id: request?.parent_id ?? '',
    record_id,
    fid: '',
    content_type: '',
    state: UploadState.Created,
    fail_code: 0,
    fail_msg: '',
    total_size: 0,
    total_time: 0,
    compress_time: 0,
    icloud_download_time: 0,
  };
}

/** Records for the requests of one call, in which a video follows its cover. */
export function createRecords(requests: readonly UploadRequest[], uid: string) {
  const records: UploadRecord[] = [];
  for (const request of requests) {
    const record_id = crypto.randomUUID();
    const previous = records.at(-1);
    const hasCover = request.file_type === 'video' && previous?.request.ext_info.is_video_cover;
    records.push({
      record_id,
      uid,
      cover_id: hasCover ? previous.record_id : undefined,
      request,
      report: createReport(record_id, request),
      changed_at: Date.now(),
    });
  }
  return records;
}
