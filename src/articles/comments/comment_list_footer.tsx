/*
 * Maps the status of the list to what stands at its end: a plain tip when there are no comments to
 * show, otherwise a classic footer line. Without a status it counts as 'idle'.
 */
import type { ExtendListStatus } from '../../ui/extend_listview/extend_list_controller';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { Spinner } from '../../ui/page_states/spinner';
import styles from './comment_list_footer.module.css';

/** In place of a list that isn't there. */
const tips: Partial<Record<ExtendListStatus, string>> = {
  empty: '还没有评论',
  initLoading: '加载中',
  initLoadFail: '失败',
};

/** What the end of the comments tells of their loading. Only a pull of the page loads more. */
export function CommentListFooter({ status = 'idle' }: { status?: ExtendListStatus }) {
  // Undefined for a status outside the table; that one lookup decides both the style and whether
  // the classic footer is used.
  const tip = tips[status];
  return (
    <div role="status" className={tip ? styles.tip : styles.footer}>
      {tip ?? <CommentClassicFooter status={status} />}
    </div>
  );
}

function CommentClassicFooter({ status }: { status: ExtendListStatus }) {
  switch (status) {
    case 'loading':
      return (
        <>
          <Spinner size={25} strokeWidth={2} color="#9e9e9e" />
          加载中
        </>
      );
    case 'noMore':
      return '没有更多了';
    case 'loadFail':
      return (
        <>
          <FooterIcon name="failed" />
          加载失败
        </>
      );
    // Reached by 'idle' and 'loaded', for instance. The statuses with a tip never get here.
    default:
      return (
        <>
          <FooterIcon name="up" />
          上拉加载更多
        </>
      );
  }
}

function FooterIcon({ name }: { name: string }) {
  return (
    <AssetIcon
      item={{ asset: `assets/${name}.svg`, package: 'comment_component' }}
      color="currentColor"
    />
  );
}
