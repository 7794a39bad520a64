import type { PageController } from '../toolkit/page_controller';
import { LateTab } from '../ui/tab_page/late_tab';

interface InvitationRootProps {
  /** Of the tabs below, the second of which is this one. */
  pageController: PageController;
}

/** The relatives and friends of the families. */
export function InvitationRoot({ pageController }: InvitationRootProps) {
  const load = async () => {
    const { InvitationTab } = await import('./home/invitation_tab');
    return <InvitationTab pageController={pageController} />;
  };
  return <LateTab load={load} />;
}
