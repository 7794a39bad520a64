import { useCallback, useEffect, useRef, useState } from 'react';
import type { FamilyInviteItem } from '../../family/family_invite_response';
import { invitationService } from '../../family/invitation/invitation_service';
import { lifecycle } from '../../platform/lifecycle';
import { eventBus } from '../../shell/events/event_bus';

/** How long the page may wait for it, in milliseconds. The browser may ask the user first. */
const longestWait = 2000;

/**
 * The invitation that somebody has come with, by a link or in the clipboard. The service keeps it
 * for after the login.
 */
export function useHeldInvitation() {
  const [isLoading, setLoading] = useState(true);
  const [invitation, setInvitation] = useState<FamilyInviteItem>();
  /** Only the newest look-up counts, and none that was under way when the user declined. */
  const newest = useRef(0);

  const lookUp = useCallback(async (reCheckClipboard: boolean) => {
    const id = ++newest.current;
    try {
      const found = await invitationService.currentInviteInfoByCode({ reCheckClipboard });
      if (id !== newest.current) return;
      invitationService.loginInviteItem = found;
      setInvitation(found);
    } catch (error) {
      console.info(`currentInviteInfo() ERROE: ${error}`);
    }
    if (id === newest.current) setLoading(false);
  }, []);

  useEffect(() => {
    void lookUp(false);
    const timer = setTimeout(() => setLoading(false), longestWait);
    const unfollowLinks = eventBus.on('EVENT_VOG_INVITATION_FROM_INVITE', () => void lookUp(false));
    const unfollow = lifecycle.subscribe((state) => {
      if (state === 'resumed') void lookUp(true);
    });
    return () => {
      newest.current++;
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
