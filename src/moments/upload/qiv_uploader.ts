import { device } from '../../platform/device';
import { type UploadRequest, UploadState } from '../../platform/host_api/upload_channel';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import { JuxQivPlugin } from '../../shell/plugins/jux_qiv_plugin';
import { items, record, text } from '../../toolkit/record';
import type { MediaItem } from '../media/media_item';
import type { MomentItem } from '../media/moment_item';
import { tempPathFromFullPath } from '../media/temp_path';
import { ThumbnailUploadInfo, UploadInfo } from '../media/upload_info';
import { phoneUser } from '../phone_user';
import { UploadReport } from './upload_report';

/** The client parameters that the phone adds to each call. */
const params = 'zq_param_str=dkvqfkyquxdnbwbejulz';

class CreatedRecord extends record({ recordId: text('record_id') }) {}

class CreatedRecords extends record({ data: items('data', () => CreatedRecord) }) {}

/** Has the phone bring the files of moments to the server. When they may go out, others decide. */
export const QivUploader = {
  setupConfig() {
    const url = `${VogRequestBuilder.getDefaultBaseUrl()}/1/vog/file/upload`;
    return JuxQivPlugin.setupConfig({
      CONFIG_PRE_URL: `${url}/pre?${params}`,
      CONFIG_AUTH_URL: `${url}/auth?${params}`,
      CONFIG_FINISH_URL: `${url}/finish?${params}`,
      CONFIG_ABORT_URL: `${url}/status?${params}`,
      CONFIG_BIZ_ID: 'vog',
      CONFIG_THREAD_COUNT: 3,
      CONFIG_WIFI_ONLY: false,
      CONFIG_COMPRESS: true,
      CONFIG_SOFTWARE_COMPRESS: true,
      CONFIG_DESC_ORDER: true,
      CONFIG_SPEED_LIMIT: true,
    });
  },

  /** Hears of each change of a file's upload until the returned function is called. */
  registerUploadListener(onUploadStateChange: (report: UploadReport) => void) {
    return JuxQivPlugin.onUploadStateChange((event) =>
      onUploadStateChange(UploadReport.fromJson(event)),
    );
  },

  /**
   * Creates what these moments still lack: one upload for a photo, and two for a video. The ids are
   * in the medias once this is done, and a file that the phone hasn't taken counts as failed.
   */
  async createUploadList(
    moments: readonly MomentItem[],
    { pauseUpload }: { pauseUpload: boolean },
  ) {
    const uploads = moments.flatMap((moment) =>
      moment.medias.filter(lacksUpload).flatMap((media) => prepareUploads(moment, media)),
    );
    if (uploads.length === 0) return;
    const answer = await JuxQivPlugin.createUpload({
      wifi_only: false,
      pause: pauseUpload,
      order: true,
      data: uploads.map(({ request }) => request),
    });
    const { data } = CreatedRecords.fromJson(answer);
    for (const [place, { info }] of uploads.entries()) {
      info.recordId = data?.[place]?.recordId || undefined;
      info.state = info.recordId ? UploadState.Created : UploadState.Failed;
    }
  },

  pauseUploads(recordIds: readonly string[]) {
    return JuxQivPlugin.handleUpload({ wifi_only: false, action: 'pause', record_ids: recordIds });
  },

  /** Also begins failed uploads anew. */
  resumeUploads(recordIds: readonly string[]) {
    return JuxQivPlugin.handleUpload({ wifi_only: false, action: 'resume', record_ids: recordIds });
  },

  /** Cancels the uploads of the phone's own medias. That of a video takes its cover's along. */
  async deleteUpload(medias: readonly MediaItem[]) {
    const recordIds = medias
      .filter((media) => media.isNotEmpty)
      .flatMap(({ uploadInfo }) => {
        return uploadInfo?.recordId || uploadInfo?.thumbnailUploadInfo?.recordId || [];
      });
    if (recordIds.length > 0) await JuxQivPlugin.deleteUpload({ record_ids: recordIds });
  },
};

/** Whether the phone still has to be asked for an upload of the media, or of its cover. */
export function lacksUpload(media: MediaItem) {
  const { isVideo, uploadInfo } = media;
  const hasAll = uploadInfo?.recordId && (!isVideo || uploadInfo.thumbnailUploadInfo?.recordId);
  return phoneUser.brings(media) && !hasAll;
}

/** Gives the media new upload infos, each with what the phone is asked for. */
function prepareUploads(moment: MomentItem, media: MediaItem) {
  const info = new UploadInfo();
  media.uploadInfo = info;
  const file = { info, request: buildUploadDataItem(moment, media, false) };
  if (!media.isVideo) return [file];
  const cover = new ThumbnailUploadInfo();
  info.thumbnailUploadInfo = cover;
  return [{ info: cover, request: buildUploadDataItem(moment, media, true) }, file];
}

function buildUploadDataItem(
  moment: MomentItem,
  media: MediaItem,
  isCover: boolean,
): UploadRequest {
  const { momentTime } = moment;
  return {
    source: 'vog_scan',
    file_path: media.path,
    space_id: moment.familyId ?? '',
    parent_type: 'moment',
    parent_id: moment.momentId,
    parent_time: momentTime === undefined ? null : Math.trunc(momentTime),
    file_type: media.isVideo && !isCover ? 'video' : 'image',
    ext_info: {
      is_video_cover: isCover,
      height: media.height,
      width: media.width,
      duration: media.duration ?? 0,
      latitude: media.latitude ?? null,
      longitude: media.longitude ?? null,
      photo_time: media.dateAdded,
    },
    ...findMadeFile(media, isCover),
  };
}

/** The app's own copy of a file, and on an iPhone how to find the media without one. */
function findMadeFile(media: MediaItem, isCover: boolean) {
  const cover = media.thumbnailInfo?.thumbnail;
  if (!device.isIos) return isCover && cover ? { video_cover_file_path: cover } : {};
  const path = isCover ? cover : tempPathFromFullPath(media.originalMediaPath);
  return {
    is_iCloud: !path,
    local_identity: media.localIdentifier ?? '',
    ...(path && { file_path: path }),
  };
}
