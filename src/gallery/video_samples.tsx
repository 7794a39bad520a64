import { useEffect, useState } from 'react';
import { MomentVideo } from '../interactions/media_grid/moment_video';
import { MediaItem } from '../moments/media/media_item';
import { device } from '../platform/device';
import { MediaType } from '../platform/host_api/gallery_channel';
import { JuxMediaPlugin } from '../shell/plugins/jux_media_plugin';
import { PermissionHelper } from '../ui/permission_helper/permission_helper';
import type { VideoStyle } from '../video/panels/video_style';
import { VideoManager } from '../video/video_manager';
import type { PanelType, VideoSource } from '../video/video_source';
import { VideoShellWidget } from '../video/views/video_shell_widget';
import { Actions, Sample, Samples } from './sample';
import styles from './video_samples.module.css';

const panelTypes: readonly PanelType[] = ['defaultPanel', 'loadingPanel', 'verticalPanel'];

const verticalBar: VideoStyle = {
  topBarStyle: { showTitle: false },
  centerWidgetStyle: { visible: false },
  bottomBarStyle: {
    barType: 'verticalBar',
    shadeHeight: 80,
    progressStyle: { sliderColors: { playedColor: 'var(--primary)' } },
  },
};

/** The newest videos of the phone, and some that can't play. */
export function VideoSamples() {
  const [medias, setMedias] = useState<MediaItem[]>([]);
  const load = () =>
    PermissionHelper.requestImagePermissionWithDialog(async (isGranted) => {
      if (isGranted) setMedias(await findVideos());
    });
  const wide = medias.find(({ ratio }) => ratio > 1);
  const upright = medias.find(({ ratio }) => ratio < 1);

  return (
    <Samples title="视频">
      <Actions actions={{ 读取视频: load }} />
      {wide && panelTypes.map((type) => <Video key={type} media={wide} panelType={type} />)}
      {upright && <Video media={upright} panelType="defaultPanel" />}
      {upright && <Video media={upright} panelType="defaultPanel" videoStyle={verticalBar} />}
      <Playback name="kelo" source={{ url: '7', dataSourceType: 'kelo' }} />
      <Playback
        name="asset"
        source={{ url: 'assets/welcome.svg', package: 'user', dataSourceType: 'asset' }}
      />
      <InlineVideos medias={medias} />
    </Samples>
  );
}

interface VideoProps {
  media: MediaItem;
  panelType: PanelType;
  videoStyle?: VideoStyle;
}

function Video({ media, panelType, videoStyle }: VideoProps) {
  const url = media.originalMediaPath ?? media.path ?? '';
  const title = media.displayName;
  return (
    <Playback
      name={videoStyle?.bottomBarStyle?.barType ?? panelType}
      source={{ url, title, dataSourceType: 'file', panelType }}
      videoStyle={videoStyle}
    />
  );
}

interface PlaybackProps {
  name: string;
  source: VideoSource;
  videoStyle?: VideoStyle;
}

/** Starts with a tap, since several would play at the same time. */
function Playback({ name, source, videoStyle }: PlaybackProps) {
  const [manager, setManager] = useState<VideoManager>();
  useEffect(() => () => manager?.destroy(), [manager]);
  const start = () => {
    const manager = new VideoManager(source);
    manager.startPlay();
    setManager(manager);
  };
  return (
    <Sample name={`VideoShellWidget ${name}`} height={211}>
      {manager ? (
        <VideoShellWidget
          videoManager={manager}
          videoStyle={videoStyle}
          cover={<div className={styles.ground} />}
        />
      ) : (
        <Actions actions={{ [`播放 ${name}`]: start }} />
      )}
    </Sample>
  );
}

/** One plays after the other. */
function InlineVideos({ medias }: { medias: MediaItem[] }) {
  const [playing, setPlaying] = useState(0);
  return (
    <Sample name="MomentVideo">
      <div className={styles.videos}>
        {medias.map((media, index) => (
          <div key={media.mediaItemKey} className={styles.video}>
            {index === playing && (
              <MomentVideo
                url={media.path ?? ''}
                localMedia={media}
                onPlayNext={() => setPlaying((index + 1) % medias.length)}
              />
            )}
          </div>
        ))}
      </div>
    </Sample>
  );
}

async function findVideos() {
  const mediaTypes = [MediaType.video];
  const page = await JuxMediaPlugin.loadRecentMedias({ index: 0, maxCount: 6, mediaTypes });
  const medias = (page?.medias ?? []).map((json) => MediaItem.fromJson(json));
  if (device.isIos) await Promise.all(medias.map((media) => media.getVideoMediaInICloud()));
  return medias;
}
