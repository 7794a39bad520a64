import type { AcceptInviteItem } from '../../family/accept_invite_item';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { JoinedBloomAnim } from './joined_bloom_anim';

export const MemberJoinedGuide = {
  /** Greets new members above all pages. Nothing takes a tap until that is over. */
  showGuide(members: readonly AcceptInviteItem[], { onFinish }: { onFinish?: () => void } = {}) {
    if (members.length === 0) return;
    const hide = appNavigator.overlay.insert(
      <JoinedBloomAnim
        acceptInviteList={members}
        finishCallback={() => {
          hide();
          onFinish?.();
        }}
      />,
    );
  },
};
