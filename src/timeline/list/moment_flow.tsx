/*
 * Wires up one family's feed: a controller, its list and request configurations, and the followers
 * that act on it while the view is mounted. All three objects are built once, on the first render,
 * so a later change of familyId or uid would not reach them. The parent therefore has to mount a
 * new flow for another family.
 */
import { useEffect, useState } from 'react';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { FeedController } from '../../feed/list/feed_controller';
import { FeedListWrapper } from '../../feed/list/feed_list_wrapper';
import { MomentControllerManager } from '../../moments/cards/moment_controller_manager';
import { createListConfig } from './create_list_config';
import { createRequestConfig } from './create_request_config';
import { followMoments } from './follow_moments';
import { followScrolling } from './follow_scrolling';

interface MomentFlowProps {
  familyId: string;
  /** The user's. */
  uid: string;
  scroller: HTMLElement | null;
}

/** A family's timeline. It begins with what the phone has kept of it. */
export function MomentFlow({ familyId, uid, scroller }: MomentFlowProps) {
  const [{ controller, listConfig, requestConfig }] = useState(() => {
    PageAlbumStat.lastEmptyUploadMediaBtnExposeFamilyId = '';
    const controller = new FeedController();
    return {
      controller,
      listConfig: createListConfig(familyId, uid, controller),
      requestConfig: createRequestConfig(familyId, uid),
    };
  });

  // Registering is a side effect and so waits for the mount. Each call hands back its own ending,
  // and all of them run on unmount, so no outside source keeps a controller whose list is gone.
  useEffect(() => {
    const endings = [
      MomentControllerManager.addFeedController(familyId, controller),
      followMoments(familyId, controller),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [familyId, controller]);
  // The scroller is null until its element is mounted. Following starts with the render that
  // brings it.
  useEffect(
    () => (scroller ? followScrolling(scroller, familyId, uid) : undefined),
    [scroller, familyId, uid],
  );

  return (
    <FeedListWrapper
      controller={controller}
      listConfig={listConfig}
      requestConfig={requestConfig}
      scroller={scroller}
    />
  );
}
