/*
 * Draws a notice as one row that is a button as a whole, so a tap anywhere on it calls `onTap`.
 * `Content` picks one of three looks, for a like, a deleted comment or a comment, and the texts of
 * all three go through the emoji service first. The date is left out when the notice has no time.
 */
import { findPicture } from '../../feed/cards/find_picture';
import { UserIcon } from '../../feed/cards/user_icon';
import { MediaUrlHelper } from '../../moments/media/media_url_helper';
import { DateUtil } from '../../shell/utils/date_util';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogNetworkImage } from '../../ui/images/vog_network_image';
import { type CommentListCommentItem, CommentListLikeItem } from '../comments/comment_list_item';
import { CommentEmojiService } from '../emojis/comment_emoji_service';
import styles from './notice_list_item.module.css';

type Notice = CommentListLikeItem | CommentListCommentItem;

interface NoticeListItemProps {
  notice: Notice;
  onTap: () => void;
}

const thumb = { asset: 'assets/thumbup.svg', package: 'notice_list' };

/** One notice: who it is from, what they say, and the moment's first picture. */
export function NoticeListItem({ notice, onTap }: NoticeListItemProps) {
  const { fromUserAvatar, fromUserNickName, images, msgTime } = notice;
  const url = MediaUrlHelper.smallResize(images?.[0]?.url);
  // A button may hold only phrasing content, hence spans instead of divs for the layout inside.
  return (
    <button type="button" className={styles.notice} onClick={onTap}>
      <UserIcon size={38} {...findPicture(fromUserAvatar)} />
      <span className={styles.middle}>
        <span className={styles.name}>{fromUserNickName}</span>
        <span className={styles.content}>
          <Content notice={notice} />
        </span>
        {msgTime !== undefined && <time className={styles.date}>{getDateStr(msgTime)}</time>}
      </span>
      {url && <VogNetworkImage url={url} width={56} height={56} radius={4} />}
    </button>
  );
}

function Content({ notice }: { notice: Notice }) {
  const text = CommentEmojiService.getSpanList(notice.content);
  // Likes are told apart by their class, so notices must be real instances; a plain object with
  // the same fields would be drawn as a comment.
  if (notice instanceof CommentListLikeItem) {
    return (
      <span className={styles.like}>
        <span className={styles.thumb}>
          <AssetIcon item={thumb} width={18} height={18} color="currentColor" />
        </span>
        {text}
      </span>
    );
  }
  // Comes before the answer's prefix, so a deleted answer no longer names whom it was for.
  if (notice.status === 0) return <span className={styles.deleted}>{text}</span>;
  return (
    <span className={styles.comment}>
      {notice.toUserNickName && (
        <span className={styles.answer}>
          回复<span className={styles.link}>{notice.toUserNickName}</span>：
        </span>
      )}
      {text}
    </span>
  );
}

/** "3月5日09:07", with the year if it is another one. */
function getDateStr(ms: number) {
  // Read in the phone's time zone. Months count from 0, so a stored 2 becomes 3月.
  const date = new Date(ms);
  const time = DateUtil.getDateStrByDateTime(date, { format: 'HOUR_MINUTE' });
  const text = `${date.getMonth() + 1}月${date.getDate()}日${time}`;
  return DateUtil.yearIsEqual(date, new Date()) ? text : `${date.getFullYear()}年${text}`;
}
