import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { VogLoadingWidget } from '../page_states/vog_loading';
import { showZQDialog } from './show_zq_dialog';

function LoadingDialog({ label }: { label: string }) {
  useBackGuard(() => false);
  return (
    <div role="dialog" aria-modal="true" aria-label={label}>
      <VogLoadingWidget size={24} strokeWidth={4} />
    </div>
  );
}

/** Holds all taps back while something is being done. Only who has opened it closes it. */
export const showLoadingDialog = (label: string) =>
  showZQDialog({ child: <LoadingDialog label={label} />, barrierDismissible: false });
