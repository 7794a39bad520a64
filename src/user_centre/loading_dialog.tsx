import { useBackGuard } from '../toolkit/navigator/use_back_guard';
import { showZQDialog } from '../ui/dialog/show_zq_dialog';
import { VogLoadingWidget } from '../ui/page_states/vog_loading';

function LoadingDialog() {
  useBackGuard(() => false);
  return (
    <div role="dialog" aria-modal="true" aria-label="请稍候">
      <VogLoadingWidget size={24} strokeWidth={4} />
    </div>
  );
}

/** Holds all taps back while something is on its way to the server. Only who has opened it closes it. */
export const showLoadingDialog = () =>
  showZQDialog({ child: <LoadingDialog />, barrierDismissible: false });
