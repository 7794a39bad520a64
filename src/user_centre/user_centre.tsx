import type { PageController } from '../toolkit/page_controller';
import { LateTab } from '../ui/tab_page/late_tab';

interface UserCenterProps {
  /** Of the tabs below, the third of which is this one. */
  pageController: PageController;
}

/** The user's account and settings. */
export function UserCenter({ pageController }: UserCenterProps) {
  const load = async () => {
    const { UserCenterTab } = await import('./tab/user_center_tab');
    return <UserCenterTab pageController={pageController} />;
  };
  return <LateTab load={load} />;
}
