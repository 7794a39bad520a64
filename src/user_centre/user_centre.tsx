import { EmptyTab } from '../shell/empty_tab';
import type { PageController } from '../toolkit/page_controller';
import { assetUrl } from '../ui/asset_url';

/** The user's account and settings. */
export function UserCenter(_props: { pageController: PageController }) {
  const picture = assetUrl('assets/images/tabs/mine_selected.png');
  return <EmptyTab picture={picture} title="我的" text="账号和设置，会放在这里" />;
}
