import { preferences } from '../../platform/preferences';

/** How the newest photos of a family have been found. */
export const ScanType = {
  firstScan: 1,
  pageBottom: 2,
  confirm: 3,
  scanIncrease: 4,
  manual: 5,
} as const;

export type ScanType = (typeof ScanType)[keyof typeof ScanType];

/** In the words of the statistics. */
const names: Record<number, string> = {
  1: 'firsttime',
  2: 'pagebottom',
  3: 'confirm',
  4: 'addscan',
};

/** The scan and the backup both write it, and both tell it with their statistics. */
export const lastScanType = {
  set(familyId: string, type: ScanType) {
    preferences.set(getKey(familyId), type);
  },

  getName: (familyId: string) => names[preferences.getInt(getKey(familyId)) ?? 0] ?? 'manual',
};

const getKey = (familyId: string) => `${familyId}-LastScanType`;
