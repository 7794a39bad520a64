/*
 * Shows download covers and upload icons at fixed stages, and grids with photos from the phone.
 * The grids start empty: a button asks for permission, loads a page of recent media and stores it
 * in medias, from which all grids are built anew on the next render. The larger button asks for up
 * to 5000 items, which puts the full grids under load.
 */
import { useState } from 'react';
import { DownloadCover } from '../interactions/downloads/download_cover';
import { MomentGrid } from '../interactions/media_grid/moment_grid';
import { UploadStateIcon } from '../interactions/media_grid/upload_state_icon';
import { MediaItem } from '../moments/media/media_item';
import { MomentItem } from '../moments/media/moment_item';
import { UploadState } from '../platform/host_api/upload_channel';
import { JuxMediaPlugin } from '../shell/plugins/jux_media_plugin';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import styles from './download_samples.module.css';
import { Actions, Sample, Samples } from './sample';

const { Created, Started, Pending, Uploaded, Failed } = UploadState;

/** How far downloads and backups are, and the phone's own photos in grids. */
export function DownloadSamples() {
  const [medias, setMedias] = useState<MediaItem[]>([]);

  // Returns the handler instead of loading, because load(200) is already called while rendering.
  const load = (maxCount: number) => () =>
    PermissionHelper.requestImagePermissionWithDialog(async (isGranted) => {
      // After a refusal the grids keep what they had.
      if (!isGranted) return;
      const page = await JuxMediaPlugin.loadRecentMedias({ index: 0, maxCount });
      // A missing page counts as an empty one. The index is 0 each time, so a second load replaces
      // the first and doesn't add to it.
      setMedias((page?.medias ?? []).map((json) => MediaItem.fromJson(json)));
    });

  return (
    <Samples title="下载与备份">
      <Sample name="DownloadCover">
        <div className={styles.pages}>
          {[0, 35, 100].map((progress) => (
            <div key={progress} className={styles.page}>
              <DownloadCover progress={progress} />
            </div>
          ))}
        </div>
      </Sample>
      <Sample name="UploadStateIcon">
        <div className={styles.states}>
          {[Created, Started, Pending, Failed].map((state) => (
            <UploadStateIcon key={state} state={state} progress={35} showCloudIcon={false} />
          ))}
          <UploadStateIcon state={Uploaded} progress={0} showCloudIcon />
        </div>
      </Sample>
      <Actions actions={{ 两百张照片: load(200), 五千张照片: load(5000) }} />
      <Sample name="MomentGrid">
        <div className={styles.grids}>
          {[1, 4, 9].map((count) => (
            <MomentGrid key={count} momentItem={createMoment(medias.slice(0, count))} expand />
          ))}
          <MomentGrid momentItem={createMoment(medias)} expand={false} />
          <MomentGrid momentItem={createMoment(medias)} expand />
        </div>
      </Sample>
    </Samples>
  );
}

function createMoment(medias: MediaItem[]) {
  const moment = MomentItem.buildMoment();
  // The two full grids get the state's own array, not a copy, so it mustn't be changed in place.
  moment.medias = medias;
  return moment;
}
