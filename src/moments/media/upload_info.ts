import { item, number, record, text } from '../../toolkit/record';

/** How far the upload of a video's cover is. */
export class ThumbnailUploadInfo extends record({
  recordId: text('record_id'),
  state: number('state'),
  fid: text('fid'),
  failCode: number('fail_code'),
  failMsg: number('fail_msg'),
  totalTime: number('total_time'),
}) {}

/** How far the upload of a media is. */
export class UploadInfo extends record({
  recordId: text('record_id'), // there is none before the uploader has made one
  state: number('state'), // an `UploadState`
  fid: text('fid'), // the file's id on the server
  format: text('format'),
  thumbnailUploadInfo: item('thumbnail_upload_info', () => ThumbnailUploadInfo), // of videos only
  failCode: number('fail_code'),
  failMsg: number('fail_msg'),
  totalTime: number('total_time'),
}) {}
