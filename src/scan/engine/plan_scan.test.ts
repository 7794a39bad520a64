import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyItem, KidItem } from '../../family/family_item';
import { DetectConfig } from '../detect_config';
import { planScan } from './plan_scan';
import { scanTimes } from './scan_times';

const day = 86_400;
const now = Date.UTC(2026, 4, 1, 12) / 1000;

beforeEach(() => {
  vi.useFakeTimers({ now: now * 1000, toFake: ['Date'] });
  return () => {
    vi.useRealTimers();
    Object.assign(DetectConfig, { testMode: false, maxMonthCount: 0 });
  };
});

interface Values {
  birth?: number;
  /** Where the last scan has come to. */
  last?: number;
  isOwn?: boolean;
  /** Of a test scan. */
  months?: number;
}

/** Times are days before now. The plan is its window, its most medias and its type. */
test.each([
  ['the first one for an own family', {}, [0, 200, 5000, 1]],
  ['a later one', { last: 50 }, [50, 200, 5000, 2]],
  ['one for a family of somebody else', { last: 50, isOwn: false }, [50, 200, 9999, 3]],
  ['one for a newborn', { birth: 0 }, [0, 90, 5000, 1]],
  ['a test', { last: 50, months: 0 }, [0, 200, 9999, undefined]],
  ['a test of two months', { last: 50, months: 2 }, [0, 60, 9999, undefined]],
  ['a test of more months than the child has', { months: 12 }, [0, 200, 9999, undefined]],
])('%s', (_, values: Values, wanted) => {
  const { birth = 200, last, isOwn = true, months } = values;
  const familyId = crypto.randomUUID();
  if (last) scanTimes.setLastScanStartTime(familyId, now - last * day);
  if (months !== undefined) Object.assign(DetectConfig, { testMode: true, maxMonthCount: months });
  const kids = [KidItem.of({ bornedDate: (now - birth * day) * 1000 })];
  const plan = planScan(FamilyItem.of({ familyId, kids }), isOwn);
  const { startTime, endTime, maxCount, scanType } = plan;
  expect([(now - startTime) / day, (now - endTime) / day, maxCount, scanType]).toEqual(wanted);
});
