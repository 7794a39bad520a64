import type { PageController } from '../toolkit/page_controller';
import { LateTab, TabCode } from '../ui/tab_page/late_tab';

interface InvitationRootProps {
  /** Of the tabs below, the second of which is this one. */
  pageController: PageController;
}

export const invitationCode = new TabCode(async () => {
  const { InvitationTab } = await import('./home/invitation_tab');
  return InvitationTab;
});

/** The relatives and friends of the families. */
export function InvitationRoot({ pageController }: InvitationRootProps) {
  return <LateTab code={invitationCode} pageController={pageController} />;
}
