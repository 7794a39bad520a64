import type { PublishGuideType } from '../../album_state/page_album_stat';
import type { FamilyItem } from '../../family/family_item';
import type { MediaItem } from '../../moments/media/media_item';
import { encodeJson } from '../../platform/encode_json';
import { ScanIncreaseManager } from '../../scan/increase/scan_increase_manager';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { ULog } from '../../shell/plugins/ulog';
import { appRouter } from '../../shell/router/router';
import { FirstScanGuide } from './first_scan_guide';
import { ScanIncreaseGuide } from './scan_increase_guide';

/** What the publish button offers. "manual" is to choose photos by hand, and needs no guide. */
export interface PublishGuide {
  readonly type: PublishGuideType;
  /** The newest find of the daily scan. */
  readonly lastMediaItem?: MediaItem;
}

export async function findGuide(family: FamilyItem): Promise<PublishGuide> {
  if (await FirstScanGuide.shouldShowTips(family)) return { type: 'fisttime' };
  const lastMediaItem = await ScanIncreaseGuide.getLastMediaItem(family);
  return lastMediaItem ? { type: 'addscan', lastMediaItem } : { type: 'manual' };
}

interface Tap {
  readonly family: FamilyItem;
  /** What the button has offered. It may no longer hold. */
  readonly type: PublishGuideType;
  /** Aborted once the user sees another family's album. */
  readonly signal: AbortSignal;
  /** Does the rest if the user allows photos. */
  withPhotos(work: () => unknown): void;
}

/** Opens what a tap on the button or its guide leads to. */
export async function publish({ family, type, signal, withPhotos }: Tap) {
  const isFirstScan = type === 'fisttime' && (await FirstScanGuide.shouldShowTips(family));
  const hasFinds = type === 'addscan' && (await ScanIncreaseGuide.getLastMediaItem(family));
  if (signal.aborted) return;
  if (isFirstScan) {
    withPhotos(() => FirstScanGuide.startScan(family));
  } else if (hasFinds) {
    await ScanIncreaseGuide.openMomentEditPage(family);
  } else {
    const pick = () => {
      ScanIncreaseManager.interrupt();
      withPhotos(() => openFilePicker(family));
    };
    await ScanOpenHelper.interceptScanResultPage(family, pick, { entry: 'upload' });
  }
}

function openFilePicker(family: FamilyItem) {
  const json = encodeJson(family);
  ULog.d('PublishBtn', `openFilePickerPage family_item: ${json}`);
  appRouter.pushWithParams('/flarn/filePickerPage', { family_item: json });
}
