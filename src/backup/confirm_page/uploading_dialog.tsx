import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { VogLoadingWidget } from '../../ui/page_states/vog_loading';

/** Holds all taps back while the backup takes what was found. Only who has opened it closes it. */
export function UploadingDialog() {
  useBackGuard(() => false);
  return (
    <div role="dialog" aria-modal="true" aria-label="正在备份">
      <VogLoadingWidget size={24} strokeWidth={4} />
    </div>
  );
}
