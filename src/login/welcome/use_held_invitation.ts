import { useCallback, useEffect, useRef, useState } from 'react';
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { lifecycle } from '../../platform/lifecycle';
import { eventBus } from '../../shell/events/event_bus';
import { LatestRun } from '../../toolkit/latest_run';

/** How long the page may wait for it, in milliseconds. The browser may ask the user first. */
const longestWait = 2000;

/**
 * The invitation that somebody has come with, by a link or in the clipboard. The service keeps it
 * for after the login.
 */
export function useHeldInvitation() {
  const [isLoading, setLoading] = useState(true);
  const [invitation, setInvitation] = useState<FamilyInviteItem>();
  const lookUps = useRef(new LatestRun());

  const lookUp = useCallback(async (reCheckClipboard: boolean) => {
    const signal = lookUps.current.start();
    try {
      const found = await invitationService.currentInviteInfoByCode({ reCheckClipboard });
      if (signal.aborted) return;
      invitationService.loginInviteItem = found;
      setInvitation(found);
    } catch (error) {
      console.info(`currentInviteInfo() ERROE: ${error}`);
    }
    if (!signal.aborted) setLoading(false);
  }, []);

  useEffect(() => {
    void lookUp(false);
    const timer = setTimeout(() => setLoading(false), longestWait);
    const unfollowLinks = eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', () => void lookUp(false));
    const unfollow = lifecycle.subscribe((state) => {
      if (state === 'resumed') void lookUp(true);
    });
    return () => {
      lookUps.current.end();
      clearTimeout(timer);
      unfollowLinks();
      unfollow();
    };
  }, [lookUp]);

  const drop = () => {
    if (!invitation) return;
    invitationService.clearInvitation(invitation);
    setInvitation(undefined);
    // Another one may have waited behind it, or in the clipboard, which may still be being read.
    void lookUp(true);
  };

  return { isLoading, invitation, drop };
}
