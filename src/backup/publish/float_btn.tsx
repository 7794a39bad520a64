import { useEffect, useEffectEvent, useState } from 'react';
import {
  FeedTopScrollEvent,
  feedTopScrollManager,
} from '../../album_state/feed_top_scroll_manager';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import type { FamilyItem } from '../../family/family_item';
import { afterFrame } from '../../platform/after_frame';
import { eventBus } from '../../shell/events/event_bus';
import { LatestRun } from '../../toolkit/latest_run';
import { loadCode } from '../../toolkit/load_code';
import { useSingleRun } from '../../toolkit/use_single_run';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { PermissionHelper } from '../../ui/permission_helper/permission_helper';
import styles from './float_btn.module.css';
import type { PublishGuide } from './publish_guides';
import { ScanGuide } from './scan_guide';

interface FloatBtnProps {
  /** Whose album is in front, if the user may publish into it. */
  family: FamilyItem | undefined;
}

/** Leads to new photos of the family in front: of its own accord it offers those that a scan can find. */
export function FloatBtn({ family }: FloatBtnProps) {
  return family?.familyId && <PublishButton key={family.familyId} family={family} />;
}

const loadGuides = () => loadCode(() => import('./publish_guides'));

function PublishButton({ family }: { family: FamilyItem }) {
  const [guide, setGuide] = useState<PublishGuide>({ type: 'manual' });
  const [isGuideShown, setGuideShown] = useState(false);
  /** It fades in only once. */
  const [hasGuided, setGuided] = useState(false);
  const [checks] = useState(() => new LatestRun());
  const [visit] = useState(() => new LatestRun());
  const [run] = useSingleRun((work: () => unknown) => work());

  const checkGuide = useEffectEvent(async () => {
    const check = checks.start();
    await afterFrame();
    const { findGuide } = await loadGuides();
    const found = await findGuide(family);
    if (check.aborted) return;
    const isOffer = found.type !== 'manual';
    setGuide(found);
    setGuideShown(isOffer);
    if (!isOffer) return;
    setGuided(true);
    PageAlbumStat.statPublishGuideExpose(family, found.type);
  });

  useEffect(() => {
    visit.start();
    void checkGuide();
    const unsubscribe = [
      feedTopScrollManager.subscribe(({ code }) => {
        if (code === FeedTopScrollEvent.entireExpanded) {
          void checkGuide();
        } else {
          checks.end();
          setGuideShown(false);
        }
      }),
      eventBus.on('SIM_EVENT_SCAN_INCREASE_RESULT', () => void checkGuide()),
    ];
    return () => {
      visit.end();
      checks.end();
      for (const end of unsubscribe) end();
    };
  }, [visit, checks]);

  /**
   * Doesn't wait for the answer, as there may be none. If the user has tapped again meanwhile, the newer
   * tap goes on.
   */
  const withPhotos = (work: () => unknown) =>
    PermissionHelper.requestImagePermissionWithDialog((isGranted) => {
      if (isGranted && !visit.signal.aborted) void run(work);
    });

  const open = async () => {
    setGuideShown(false);
    const { publish } = await loadGuides();
    await publish({ family, type: guide.type, signal: visit.signal, withPhotos });
  };

  const tapButton = () => {
    PageAlbumStat.statPublishBtnClick(family, guide.type, isGuideShown);
    return open();
  };

  const tapGuide = () => {
    PageAlbumStat.statPublishGuideClick(family, guide.type);
    return open();
  };

  return (
    <div className={styles.place}>
      <button type="button" className={styles.button} onClick={() => run(tapButton)}>
        <AssetIcon item={{ asset: 'assets/uploadPicture.svg', package: 'scan_detect' }} />
        发布
      </button>
      <div className={styles.guide} data-shown={hasGuided || undefined}>
        {isGuideShown && <ScanGuide guide={guide} onClick={() => run(tapGuide)} />}
      </div>
    </div>
  );
}
