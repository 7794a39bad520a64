import type { FamilyItem } from '../../family/family_item';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { ScanDetectPage } from './scan_detect_page';

/** Shows above the album how the scan for a new family gets on. */
export function openFirstScanPage({ kids }: FamilyItem, familyCount: number) {
  const alignX = getAvatarX(kids?.length ?? 0, familyCount) - innerWidth / 2;
  appNavigator.push({
    name: '/flarn/scanDetectPage',
    view: () => <ScanDetectPage alignX={alignX} />,
    isOpaque: false,
    transition: {
      keyframes: [{ transform: 'translateY(100%)' }, { transform: 'none' }],
      duration: 300,
    },
  });
}

/** Where the album's head shows the family's children, from the left. */
function getAvatarX(kidCount: number, familyCount: number) {
  if (familyCount === 1 && kidCount === 1) return 80;
  return 48 * kidCount - 12 * (kidCount - 1) + 20;
}
