import styles from './liner_loading_widget.module.css';

/** A thin line on which a gap runs from the middle to both ends, as long as something loads. */
export function LinerLoadingWidget() {
  return (
    <span className={styles.line} role="progressbar" aria-label="加载中">
      <span className={styles.half} />
      <span className={styles.half} />
    </span>
  );
}
