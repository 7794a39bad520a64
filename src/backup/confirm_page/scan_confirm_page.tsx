/*
 * Shows the moments that a scan has found and starts their backup. ScanFlowModel owns the finds;
 * the page holds a copy and reads it again after each deletion. It closes after a successful
 * upload, with the last photo, or through the dialog that the back guard and the header's button
 * both open. Taps on a delete mark pass useSecondTap first, and the counts taken at opening serve
 * both the layout and the statistics.
 */
import { type MouseEvent, useEffect, useRef, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { countColumns } from '../../feed/cards/grid_image';
import { MomentGrid } from '../../interactions/media_grid/moment_grid';
import { DayName } from '../../moments/days/day_name';
import { MomentManager } from '../../moments/engine/moment_manager';
import type { MediaItem } from '../../moments/media/media_item';
import type { MomentItem } from '../../moments/media/moment_item';
import { ScanDetectManager } from '../../scan/engine/scan_detect_manager';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { appRouter } from '../../shell/router/router';
import { RouteAwareUserTrackWidget } from '../../telemetry/page_track/route_aware_user_track_widget';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import { useRoute } from '../../toolkit/navigator/use_route';
import { useSingleRun } from '../../toolkit/use_single_run';
import { showLoadingDialog } from '../../ui/dialog/loading_dialog';
import { showZQDialog } from '../../ui/dialog/show_zq_dialog';
import { Toast } from '../../ui/toast/toast';
import { estimateGridHeight } from '../estimate_grid_height';
import { LazyList } from '../lazy_list';
import { DeleteMark } from './delete_mark';
import { ScanConfirmExitDialog } from './scan_confirm_exit_dialog';
import { ScanConfirmHeader } from './scan_confirm_header';
import styles from './scan_confirm_page.module.css';
import { ScanConfirmPageStat } from './scan_confirm_page_stat';

interface ScanConfirmPageProps {
  familyItem: FamilyItem;
  entry?: string;
  scanCount?: string;
}

/** What a scan has found for a family. The user drops what doesn't belong there, and backs up the rest. */
export function ScanConfirmPage(props: ScanConfirmPageProps) {
  const { familyItem } = props;
  const { familyId = '' } = familyItem;
  const route = useRoute();
  const [stat] = useState(() => new ScanConfirmPageStat(props));
  const [moments, setMoments] = useState<readonly MomentItem[]>([]);
  /** How many medias each moment had when the page opened: its columns stay as they are. */
  const [firstCounts, setFirstCounts] = useState<ReadonlyMap<string, number>>(new Map());
  const isSecondTap = useSecondTap();

  useEffect(() => {
    void ScanFlowModel.getMomentItems(familyId).then((found) => {
      // Deletions don't touch these counts: they update the moments alone.
      setFirstCounts(new Map(found.map(({ momentId, medias }) => [momentId, medias.length])));
      setMoments([...found]);
    });
  }, [familyId]);

  // A moment that opened with 4 photos keeps the columns for 4 when 3 are left, so the photos
  // don't change size under the finger.
  const getColumnCount = ({ momentId, medias }: MomentItem) =>
    countColumns(firstCounts.get(momentId) ?? medias.length, 3);

  // What was there at opening less what is left: moments of 4 and 1 with 3 photos left give 5 - 3
  // = 2. A moment that is gone has just its first count here, so it counts in full.
  const countDeleted = () => {
    const counts = [...firstCounts.values(), ...moments.map(({ medias }) => -medias.length)];
    return counts.reduce((sum, count) => sum + count, 0);
  };

  const deleteMedia = async (moment: MomentItem, media: MediaItem) => {
    // It is out of the backup even if the phone can't store that now.
    await ScanFlowModel.deleteMedia(familyId, moment, media).catch(reportError);
    // Asking the model again, and not filtering the state, keeps the page in step with what would
    // be uploaded, also when a moment goes with its last photo.
    const left = await ScanFlowModel.getMomentItems(familyId);
    // The copy makes React draw again even if the model hands out the same array as before.
    setMoments([...left]);
    // The page may have closed while the deletion was awaited. Popping then would close whatever
    // has been opened since.
    if (left.length > 0 || !route.isOpen) return;
    void ScanFlowModel.clearUpload(familyId);
    appRouter.popUntil('/');
  };

  const [startUpload] = useSingleRun(async () => {
    stat.statConfirm(countDeleted(), 'start');
    const dialog = showLoadingDialog('正在备份');
    // reportError returns undefined, so an upload that throws ends like one that gives false: the
    // loading dialog closes, a toast appears, and the finds stay for another try.
    const isDone = await ScanFlowModel.startUpload(familyId, MomentManager.addMomentList).catch(
      reportError,
    );
    dialog.close();
    if (!isDone) {
      Toast.show('备份失败,请重试');
      return;
    }
    route.close();
    void ScanDetectManager.finishScans();
  });

  const askToLeave = () => {
    // Leaves the finds in the model for another visit, whereas discard clears them before it pops.
    const later = () => {
      stat.statConfirm(countDeleted(), 'later');
      appRouter.popUntil('/');
    };
    const discard = () => {
      void ScanFlowModel.clearUpload(familyId);
      appRouter.popUntil('/');
    };
    showZQDialog({ child: <ScanConfirmExitDialog onLater={later} onDiscard={discard} /> });
  };
  // Returning false holds the page open. If the user chooses to leave, the dialog's callbacks
  // close it through popUntil.
  useBackGuard(() => {
    askToLeave();
    return false;
  });

  const buildMoment = (moment: MomentItem) => {
    const { momentTime = 0, medias } = moment;
    return (
      <section>
        <h2 className={styles.date}>
          <DayName time={momentTime} />
        </h2>
        <MomentGrid
          momentItem={moment}
          expand
          crossAxisCount={getColumnCount(moment)}
          maskBuilder={(index) => (
            <DeleteMark
              onTap={(tap) => {
                const media = medias[index];
                // The media is checked first, so a tap on an index without one isn't remembered as
                // the last tap.
                if (media && !isSecondTap(tap)) void deleteMedia(moment, media);
              }}
            />
          )}
        />
      </section>
    );
  };

  return (
    <RouteAwareUserTrackWidget delegate={stat.delegate}>
      <div className={styles.page}>
        <ScanConfirmHeader kidsName={familyItem.kidsNameV2} onBack={askToLeave} />
        <button type="button" className={styles.start} onClick={startUpload}>
          开始备份
        </button>
        <main className={styles.moments}>
          <LazyList
            items={moments}
            getKey={({ momentId }) => momentId}
            estimateHeight={(moment) =>
              62 + estimateGridHeight(moment.medias.length, getColumnCount(moment))
            }
            itemBuilder={buildMoment}
          />
        </main>
      </div>
    </RouteAwareUserTrackWidget>
  );
}

/** Within so many milliseconds and pixels two taps are one double tap. */
const doubleTap = { time: 400, distance: 40 };

/** After a deletion the next photo lies under the finger. The second tap of a double tap isn't for it. */
function useSecondTap() {
  // A ref, because remembering a tap must not draw the page again.
  const lastTap = useRef<MouseEvent>(undefined);
  return (tap: MouseEvent) => {
    const last = lastTap.current;
    // Stored before the checks, so a tap that was ignored is still what the next one is measured
    // against: of three quick taps in one place just the first deletes.
    lastTap.current = tap;
    // Taps 300 ms apart go on to the distance check; at 500 ms the later one counts as a tap of
    // its own.
    if (!last || tap.timeStamp - last.timeStamp > doubleTap.time) return false;
    // A second tap 24 pixels to the side and 32 down is exactly 40 away, which is no longer below
    // the limit, so it deletes.
    const distance = Math.hypot(tap.clientX - last.clientX, tap.clientY - last.clientY);
    return distance < doubleTap.distance;
  };
}
