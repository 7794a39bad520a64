import { EmptyTab } from '../shell/empty_tab';
import type { PageController } from '../toolkit/page_controller';
import { assetUrl } from '../ui/asset_url';

/** The relatives and friends of the families. */
export function InvitationRoot(_props: { pageController: PageController }) {
  const picture = assetUrl('assets/images/tabs/friend_selected.png');
  return <EmptyTab picture={picture} title="亲友" text="家人和朋友，会在这里相聚" />;
}
