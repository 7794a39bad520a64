import type { FamilyItem } from '../../family/family_item';
import type { MediaItem } from '../../moments/media/media_item';
import type { Route } from '../../toolkit/navigator/route';

interface NewMoments {
  readonly familyItem: FamilyItem;
  readonly selectMedias: MediaItem[];
  /** Whether the daily scan has found them. */
  readonly fromScanIncrease: boolean;
}

/** Opens the page on which medias become moments. Whoever has that page hands it in here. */
export const newMomentEditor: { open?: (moments: NewMoments) => Pick<Route, 'isOpen'> } = {};
