import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { createUserTrack } from '../../telemetry/page_track/user_track_controller';
import type { UploadStatus } from './upload_status';

const statusNames: Readonly<Record<UploadStatus, string>> = {
  NOCONTENT: 'none',
  SCANING: 'scan',
  SCANDETECT: 'none',
  PROCESSING: 'upload',
  WAITFAILCONFIRM: 'error',
  UPLOADCOMPLETE: 'none',
  DISCONNECT: 'network',
  PAUSE: 'wifi',
};

const stopReasons: Partial<Record<UploadStatus, string>> = {
  WAITFAILCONFIRM: 'error',
  DISCONNECT: 'network',
  PAUSE: 'wifi',
  SCANDETECT: 'pause',
};

/** What is told of the queue page. */
export class UploadQueueStat {
  readonly delegate;
  readonly #track;
  /** Whether the backup has waited for Wi-Fi since the page opened. */
  #hasWaitedForWifi = false;

  constructor(family: FamilyItem) {
    const params = { ev_ct: 'upload', ...describeFamily(family) };
    this.delegate = { spmBPoint: 'upload', pageName: 'page_upload', params };
    this.#track = createUserTrack(this.delegate);
  }

  statStatus(status: UploadStatus) {
    if (status === 'PROCESSING' && this.#hasWaitedForWifi) this.statResume('auto');
    if (status === 'DISCONNECT' || status === 'PAUSE') this.#custom('uploadnetworkpause');
    if (status === 'PAUSE') this.#hasWaitedForWifi = true;
    const params = { ...this.delegate.params, status: statusNames[status] };
    void this.#track.expose('upload', params, { spmc: 'status', spmd: 'status' });
  }

  /** "manul": the user lets the backup use the mobile network. */
  statResume(resume: 'auto' | 'manul') {
    this.#custom('uploadwifiresume', { resume });
  }

  /** The user has stopped a backup that was in that status. */
  statStop(status: UploadStatus) {
    this.#custom('uploadstop', { stop: stopReasons[status] ?? '' });
  }

  #custom(name: string, params = {}) {
    void this.#track.custom(name, { ...this.delegate.params, ...params });
  }
}
