import styles from './list_header_tips.module.css';

/** Says that nobody else sees the moments below. */
export function ListHeaderTips() {
  return <p className={styles.tips}>以下内容仅自己可见</p>;
}
