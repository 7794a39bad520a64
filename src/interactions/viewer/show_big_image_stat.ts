import { describeFamily } from '../../family/describe_family';
import type { FamilyItem } from '../../family/family_item';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { UserTrack, type UserTrackParams } from '../../telemetry/user_track';

/** The page that the viewer was last opened from. All reports carry its name. */
let displayPageName = 'album';

type Kind = 'click' | 'expose' | 'custom';

/** How the full-screen viewer is used, and how the album's videos play. */
export const ShowBigImageStat = {
  /** The viewer shows a page. */
  statPicViewDisplay(pageName: string, mediaType?: number, family?: FamilyItem) {
    displayPageName = pageName;
    report('expose', 'picview_display', 'picview', describe(mediaType, family));
  },

  statGalleryMenuClick(mediaType?: number, family?: FamilyItem) {
    report('click', 'picview_tool_click', 'tool', describe(mediaType, family));
  },

  statGalleryDeleteClick(mediaType?: number, family?: FamilyItem) {
    report('click', 'picview_delete_click', 'delete', describe(mediaType, family));
  },

  statGalleryDownloadClick(mediaType?: number, family?: FamilyItem) {
    report('click', 'picview_download_click', 'download', describe(mediaType, family));
  },

  statDownloadResult(
    isSuccess: boolean,
    milliseconds: number,
    mediaType?: number,
    family?: FamilyItem,
  ) {
    const result = { result: isSuccess ? '1' : '0', time: String(milliseconds) };
    report('custom', 'download_result', 'download', { ...result, ...describe(mediaType, family) });
  },

  /** A photo is chosen in the picker's viewer. */
  statGalleryPickClick(family?: FamilyItem) {
    report('click', 'pick_click', 'pick', describeFamily(family));
  },

  statVideoPlay: reportVideo('video_play'),
  statVideoStop: reportVideo('video_stop'),
  statVideoPerf: reportVideo('video_perf'),
  statVideoClick: reportVideo('video_click'),
};

/** Takes what the player has counted, and what the video's page has added. */
function reportVideo(event: string) {
  return (record: UserTrackParams, extra?: UserTrackParams) =>
    report('custom', event, 'video', { ...record, ...extra });
}

function report(kind: Kind, event: string, spmd: string, params: UserTrackParams) {
  const track = new UserTrack('kirn', { spmb: displayPageName, pageName: displayPageName });
  void track[kind](event, { ...params, ev_ct: 'album' }, { spmc: 'picview', spmd });
}

function describe(mediaType: number | undefined, family: FamilyItem | undefined) {
  return { photo_type: mediaType === MediaType.video ? 'video' : 'pic', ...describeFamily(family) };
}
