import { number, record, text } from '../../toolkit/record';

/** What the phone's uploader tells of one file. Times are milliseconds. */
export class UploadReport extends record({
  spaceId: text('space_id'), // the family
  parentId: text('parent_id'), // the moment
  recordId: text('record_id'),
  state: number('state'), // an `UploadState`
  fid: text('fid'), // the file's id on the server
  contentType: text('content_type'),
  failCode: number('fail_code'), // 0 no answer, 1 the phone has lost the media, else the HTTP status
  failMsg: text('fail_msg'),
  totalSize: number('total_size'),
  totalTime: number('total_time'),
  compressTime: number('compress_time'),
  icloudDownloadTime: number('icloud_download_time'),
}) {}
