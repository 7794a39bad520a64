import { useEffect, useRef, useState } from 'react';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { getStatsType } from '../../backup/publish/get_stats_type';
import { CustomPageUserTrackController } from '../../telemetry/page_track/custom_page_user_track_controller';
import type { PageController } from '../../toolkit/page_controller';
import { useChanges } from '../../toolkit/use_changes';
import type { MultiTabViewModel } from './multi_tab_view_model';

const delegate = { spmBPoint: 'album', pageName: 'page_album' };

/** Reports the album as one page for each family that comes to the front. */
export function useAlbumTrack(
  pageController: PageController,
  { activeTab, showPublishBtn }: MultiTabViewModel,
) {
  const [tracker] = useState(() => new CustomPageUserTrackController(delegate));
  const isShown = useChanges(pageController, () => pageController.page === 0);
  const wasShown = useRef<boolean>(undefined);
  const family = activeTab?.type === 'family' ? activeTab.familyItem : undefined;

  // biome-ignore lint/correctness/useExhaustiveDependencies: it is another page with another tab only
  useEffect(() => {
    PageAlbumStat.lastFeedListScrollScreenFamilyId = '';
    const source = wasShown.current === undefined ? 'star' : wasShown.current ? 'family' : 'tab';
    wasShown.current = isShown;
    const familyid = family?.familyId ?? '';
    const extParams = { source, familyid, kinship: family?.statRoleType ?? '' };
    tracker.setActive(isShown, { extParams });
    if (isShown && source === 'family' && activeTab?.type === 'add')
      PageAlbumStat.statEmptyCreateBabyBtnExpose();
  }, [tracker, isShown, activeTab?.id]);
  useEffect(() => () => tracker.setActive(false), [tracker]);

  useEffect(() => {
    void PageAlbumStat.checkPublishBtnFirstExpose(family, showPublishBtn, getStatsType);
  }, [family, showPublishBtn]);
}
