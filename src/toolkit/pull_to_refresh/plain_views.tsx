/*
 * Gives a list its plain looks. Header and footer are drawn from the status alone and keep no
 * state, and the header's height is also how far down the list rests while it refreshes.
 */
import styles from './plain_views.module.css';
import type { LoadStatus } from './refresh_controller';
import type { RefreshHeader } from './refresh_header';

/** A ring that turns while the list refreshes. */
export const plainHeader: RefreshHeader = {
  height: 60,
  completeDuration: 0,
  build: (status) => (
    <div className={styles.header} data-status={status}>
      <span className={styles.ring} />
    </div>
  ),
};

const tips: Record<LoadStatus, string> = {
  idle: '上拉加载更多',
  loading: '正在加载中',
  failed: '加载失败，点击重试',
  noMore: '没有更多了',
};

export const buildPlainFooter = (status: LoadStatus) => (
  <p className={styles.footer}>{tips[status]}</p>
);
