/*
 * Shows a page with three buttons, each of which uses another part of the navigator: a full page,
 * a dialog with a result and a toast in the overlay. The page keeps no state of its own; what is
 * opened closes itself through its route or, for the toast, by a timer.
 */
import { appNavigator } from '../toolkit/navigator/app_navigator';
import type { Route } from '../toolkit/navigator/route';
import { fade, slideFromBelow } from '../toolkit/navigator/transitions';
import styles from './first_page.module.css';

/** Tries out the navigator, until the app has a home. */
export function FirstPage() {
  return (
    <main className={styles.page}>
      <img className={styles.picture} src="/icon.svg" alt="" />
      <h1>禾苗册</h1>
      <p>宝贝的每一天，都在这里</p>
      <button type="button" className={styles.button} onClick={openSecondPage}>
        打开新页面
      </button>
      <button type="button" className={styles.button} onClick={askAndTell}>
        打开对话框
      </button>
      <button type="button" className={styles.button} onClick={() => showToast('你好')}>
        显示提示
      </button>
    </main>
  );
}

function openSecondPage() {
  appNavigator.push({
    name: '/second',
    // The import runs inside the view, so the code of the second page is loaded only when that
    // page is wanted.
    view: async (route) => {
      const { SecondPage } = await import('./second_page');
      return <SecondPage onBack={() => route.close()} />;
    },
    transition: slideFromBelow,
  });
}

async function askAndTell() {
  const dialog = appNavigator.push<boolean>({
    view: (route) => <Question route={route} />,
    isOpaque: false,
    barrier: { color: 'rgb(0 0 0 / 50%)', isDismissible: true },
    transition: fade,
  });
  const answer = await dialog.result;
  // The answer false is a real one and gets its own toast, hence the comparison with undefined,
  // which stands for a dialog that was closed without either button.
  if (answer !== undefined) showToast(answer ? '太好了' : '下次再说');
}

function Question({ route }: { route: Route<boolean> }) {
  return (
    <div role="dialog" aria-modal="true" aria-labelledby="question" className={styles.dialog}>
      <p id="question">今天给宝贝拍照了吗？</p>
      <button type="button" className={styles.button} onClick={() => route.close(false)}>
        还没有
      </button>
      <button type="button" className={styles.button} onClick={() => route.close(true)}>
        拍了
      </button>
    </div>
  );
}

function showToast(text: string) {
  const hide = appNavigator.overlay.insert(
    <div role="status" className={styles.toast}>
      {text}
    </div>,
  );
  // Each toast has its own timer of two seconds, so quick taps leave several in the overlay at
  // once.
  setTimeout(hide, 2000);
}
