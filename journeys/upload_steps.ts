/// <reference types="vite/client" />
import { QivUploader } from '../src/moments/upload/qiv_uploader';
import { files } from '../src/platform/files';
import { folders } from '../src/platform/folders';
import { MediaType } from '../src/platform/host_api/gallery_channel';
import type { UploadReport, UploadRequest } from '../src/platform/host_api/upload_channel';
import { callServer } from '../src/shell/network/call_server';
import { JuxQivPlugin } from '../src/shell/plugins/jux_qiv_plugin';
import type { Media } from './media_steps';

// What the app does with the phone's uploader, on the app's own page.

const reports: UploadReport[] = [];
JuxQivPlugin.onUploadStateChange((report) => reports.push(report));

/** What has been told since the app has started. */
export const getReports = () => reports;

export const setUp = () => QivUploader.setupConfig();

/** A picture that goes out in several pieces. */
export async function makeLargePicture(): Promise<Media> {
  const path = `${folders.temporary}/large.jpg`;
  const block = crypto.getRandomValues(new Uint8Array(64 * 1024));
  await files.write(path, new Blob(Array(200).fill(block)));
  return { path, media_type: MediaType.photo };
}

/** Gives the id of the new moment. */
export async function createMoment(familyId: string, medias: Media[]) {
  const awaited = medias.map(({ media_type }, index) => ({
    index,
    src_file_type: media_type,
    client_id: String(index),
  }));
  const moment = {
    client_id: crypto.randomUUID(),
    moment_time: Date.now(),
    content: { text: '', files: awaited },
  };
  const { data } = await callServer('post', '/2/vog/moment/precreate/multi', {
    query: { family_id: familyId },
    body: [moment],
  });
  return (data as [{ id: string }])[0].id;
}

/** Gives the ids of the records: one for a photo, two for a video. */
export async function upload(familyId: string, momentId: string, medias: Media[]) {
  const parent_time = Date.now();
  const data = medias.flatMap(({ path, media_type }): UploadRequest[] => {
    const info = { is_video_cover: false, duration: 0, latitude: null, longitude: null };
    const file = {
      source: 'vog_scan',
      file_path: path,
      space_id: familyId,
      parent_type: 'moment',
      parent_id: momentId,
      parent_time,
      file_type: 'image',
      ext_info: info,
    } as const;
    if (media_type === MediaType.photo) return [file];
    return [
      { ...file, ext_info: { ...info, is_video_cover: true } },
      { ...file, file_type: 'video' },
    ];
  });
  const batch = { wifi_only: false, pause: false, order: true, data };
  const answer = await JuxQivPlugin.createUpload(batch);
  return answer.data.map(({ record_id }) => record_id);
}

export async function resume(ids: string[]) {
  await JuxQivPlugin.handleUpload({ wifi_only: false, action: 'resume', record_ids: ids });
}
