import { expect, test, vi } from 'vitest';
import { MomentControllerManager } from './moment_controller_manager';
import { findLostChange, followOwnChange } from './own_changes';

test('after a lost answer the timeline asks the server, once', async () => {
  const outdate = vi.spyOn(MomentControllerManager, 'outdate').mockResolvedValue();
  await followOwnChange('1', async () => ({ code: 0 }));
  await followOwnChange('2', async () => ({ code: -1 }));
  for (const familyId of ['1', '2', '2']) await findLostChange(familyId);
  expect(outdate.mock.calls).toEqual([['2']]);
});
