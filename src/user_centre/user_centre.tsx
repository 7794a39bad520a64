import type { PageController } from '../toolkit/page_controller';
import { LateTab, TabCode } from '../ui/tab_page/late_tab';

interface UserCenterProps {
  /** Of the tabs below, the third of which is this one. */
  pageController: PageController;
}

export const userCenterCode = new TabCode(async () => {
  const { UserCenterTab } = await import('./tab/user_center_tab');
  return UserCenterTab;
});

/** The user's account and settings. */
export function UserCenter({ pageController }: UserCenterProps) {
  return <LateTab code={userCenterCode} pageController={pageController} />;
}
