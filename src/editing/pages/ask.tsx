import type { Route } from '../../toolkit/navigator/route';
import { ConfirmDialog } from '../../ui/dialog/confirm_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';

/** Asks the user something about a page. If that closes meanwhile, the question goes with it. */
export function ask(page: Route, question: string, onConfirm: () => void, onCancel?: () => void) {
  const dialog = showZQDialog({
    child: <ConfirmDialog desc={question} onClickConfirm={onConfirm} onClickCancel={onCancel} />,
  });
  void page.result.then(() => dialog.close());
}
