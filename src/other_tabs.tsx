import { createRoot, type Root } from 'react-dom/client';
import styles from './other_tabs.module.css';

/** How long a page that has just gone may still count as open, in milliseconds. */
const patience = 500;

/**
 * Completes once no other tab has the album open, and says so until then. Two at a time would each
 * go by what they remember, and write over what the other one has stored.
 */
export async function waitForOtherTabs(element: Element) {
  let root: Root | undefined;
  const timer = setTimeout(() => {
    root = createRoot(element);
    root.render(<OpenElsewhere />);
  }, patience);
  await new Promise<void>((resolve) => {
    const keepUntilPageEnds = () => {
      resolve();
      return new Promise((release) => addEventListener('pagehide', release));
    };
    void navigator.locks.request('album', keepUntilPageEnds);
  });
  // The browser has kept the page for the way back, and another one may have the album now.
  addEventListener('pageshow', ({ persisted }) => persisted && location.reload());
  clearTimeout(timer);
  root?.unmount();
}

function OpenElsewhere() {
  return (
    <main className={styles.page}>
      <img src="/icon.svg" width={80} height={80} alt="" />
      <h1 className={styles.title}>禾苗册已在另一个页面中打开</h1>
      <p>关闭那个页面后，就可以在这里使用</p>
    </main>
  );
}
