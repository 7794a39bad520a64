/*
 * Shows a fixed page whose button hands control back through the callback its caller supplies.
 */
import styles from './first_page.module.css';

export function SecondPage({ onBack }: { onBack: () => void }) {
  return (
    <main className={styles.page}>
      <h1>新页面</h1>
      <p>返回键和下面的按钮都能回去</p>
      <button type="button" className={styles.button} onClick={onBack}>
        返回
      </button>
    </main>
  );
}
