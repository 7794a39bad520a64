import type { FamilyItem } from '../../family/family_item';
import type { Comment } from '../../feed/base_item';
import { writeComment } from '../../interactions/comments/write_comment';
import { type FeedItem, MomentStatus } from '../../moments/feed_item';
import { MediaUrlHelper } from '../../moments/media/media_url_helper';
import type { ShareScene } from '../../platform/host_api/share_channel';
import { AuthFileFetcher } from '../../shell/network/auth_file_fetcher';
import { callServer } from '../../shell/network/call_server';
import { shareToWeixin } from '../../shell/plugins/share_to_weixin';
import { isMap } from '../../toolkit/record';
import { Toast } from '../../ui/toast/toast';

/** Shares moments, and has the user write comments on them. */
export const MomentHandler = {
  /** Sends a link to the moment, which others can open without an account. */
  async shareMoment(
    family: FamilyItem | undefined,
    moment: FeedItem,
    { shareScene }: { shareScene?: ShareScene } = {},
  ) {
    if (moment.status !== MomentStatus.complete) {
      Toast.showNative('记录备份中无法分享，稍后再试~');
      return;
    }
    const [thumbData, url] = await Promise.all([loadThumb(moment), fetchShareUrl(moment)]);
    if (!url) {
      Toast.showNative('分享失败');
      return;
    }
    const isShared = await shareToWeixin(url, {
      title: `来看看${getOnlyKidName(family) || '宝贝'}的新照片`,
      content: '禾苗册-全家一起用的宝贝成长相册！',
      thumbData,
      scene: shareScene,
    });
    if (!isShared) Toast.showNative('分享失败');
  },

  /** Gives the comment as typed, and nothing when the user leaves. */
  async getUserCommentInput(momentId: string, answered?: Comment) {
    const message = await writeComment(momentId, {
      hintText: answered ? `回复 ${answered.userName ?? ''}:` : '说点什么...',
      primaryColor: 'var(--emphasisClick)',
      autofocus: true,
    });
    return message ?? '';
  },
};

async function fetchShareUrl({ familyId, id }: FeedItem) {
  const query = { family_id: familyId, moment_id: id };
  const { data } = await callServer('post', '/1/vog/moment/share', { query });
  const url = isMap(data) && data.moment_share_url;
  return typeof url === 'string' ? url : undefined;
}

/** A small picture for the card of the link, which does without if it can't be loaded. */
async function loadThumb(moment: FeedItem) {
  const url = moment.getCloudImageFileUrl(0);
  const size = { width: 120, height: 120, quality: 60 };
  try {
    return url
      ? await AuthFileFetcher.loadAsync(MediaUrlHelper.resize(url, size) ?? '')
      : undefined;
  } catch (error) {
    console.info(error);
    return undefined;
  }
}

function getOnlyKidName(family: FamilyItem | undefined) {
  const [kid, ...others] = family?.kids ?? [];
  return others.length === 0 ? kid?.nickname : undefined;
}
