/*
 * Lays out the comment widgets of an article with one made-up comment, then the list footer once
 * for each status. The like and reply callbacks do nothing, so pressing them leaves the comment
 * object as it is.
 */
import { CommentItemWidget } from '../articles/comments/comment_item_widget';
import { CommentListFooter } from '../articles/comments/comment_list_footer';
import { CommentItem, ReplyItem } from '../articles/comments/comment_records';
import { CommentUserIcon } from '../articles/comments/comment_user_icon';
import { assetUrl } from '../ui/asset_url';
import { Sample, Samples } from './sample';

/**
 * Resolved against the page's own address, so the icon gets an absolute URL even if assetUrl gives
 * a relative one.
 */
const picture = new URL(assetUrl('assets/unlogin.png', 'jux_usercenter'), location.href).href;

/**
 * The const assertion keeps the literal types; as plain strings the values wouldn't fit a status
 * prop that takes only certain words.
 */
const statuses = ['idle', 'loading', 'noMore', 'loadFail', 'empty', 'initLoadFail'] as const;

/**
 * Dated one hour before the module loads. It counts five replies but carries one, so there are
 * more than it can show.
 */
const comment = CommentItem.of({
  userName: '朵朵爸',
  message: '金色的光太好看了[点赞]',
  like: 12,
  alreadyLike: 1,
  createTime: Date.now() - 3_600_000,
  replies: [
    ReplyItem.of({ replyId: '1', userName: '豆豆妈', message: '我们家也是傍晚拍的[比心]' }),
  ],
  replyCount: 5,
});

/** The comments on an article, and what stands below them. */
export function ArticleCommentSamples() {
  return (
    <Samples title="文章评论">
      <Sample name="CommentItemWidget">
        <CommentItemWidget comment={comment} onLike={() => {}} onReply={() => {}} />
      </Sample>
      <Sample name="CommentUserIcon">
        <CommentUserIcon width={48} height={48} />
        <CommentUserIcon url={picture} width={48} height={48} borderWidth={4} />
      </Sample>
      {statuses.map((status) => (
        <Sample key={status} name={`CommentListFooter ${status}`}>
          <CommentListFooter status={status} />
        </Sample>
      ))}
    </Samples>
  );
}
