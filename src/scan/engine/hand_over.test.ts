/*
 * Checks how HandOver passes moments on to MomentManager.addMomentList, which is mocked so that no
 * backup runs, and which medias it reports as settled.
 */
import { expect, test, vi } from 'vitest';
import { MomentManager } from '../../moments/engine/moment_manager';
import { openMomentModel } from '../../moments/engine/moment_stores';
import { MediaItem } from '../../moments/media/media_item';
import { MomentItem } from '../../moments/media/moment_item';
import { HandOver } from './hand_over';

function createMoment(...paths: string[]) {
  const moment = MomentItem.buildMoment(1);
  moment.medias = paths.map((path) => MediaItem.of({ path }));
  return moment;
}

/**
 * A timer runs after the promise callbacks that are already pending, so HandOver can react to one
 * moment before the next is added.
 */
const nextTurn = () => new Promise((resolve) => setTimeout(resolve));

test('the backup gets more and more moments at once', async () => {
  const addMomentList = vi.spyOn(MomentManager, 'addMomentList').mockResolvedValue(true);
  const handOver = new HandOver('f', () => {});
  for (let count = 10; count > 0; count--) {
    handOver.add(createMoment('a'));
    await nextTurn();
  }
  expect(handOver.isDone).toBe(false);
  handOver.flush();
  await nextTurn();
  // The sizes add up to the ten moments added, 1 + 2 + 3 + 4, so none is lost or handed over
  // twice.
  expect(addMomentList.mock.calls.map(([, moments]) => moments.length)).toEqual([1, 2, 3, 4]);
  expect(handOver.isDone).toBe(true);
});

test('what the user has published meanwhile is settled without another copy', async () => {
  const addMomentList = vi.spyOn(MomentManager, 'addMomentList').mockResolvedValue(true);
  const familyId = crypto.randomUUID();
  // This call goes to the model itself, not to the mocked manager, so '/a' and '/b' really count
  // as published. The random family id keeps the stored moments apart from those of other tests.
  await (await openMomentModel(familyId)).addMomentList([createMoment('a', 'b')]);
  const settled: (string | undefined)[] = [];
  const handOver = new HandOver(familyId, (medias) =>
    settled.push(...medias.map(({ path }) => path)),
  );
  handOver.add(createMoment('a'));
  handOver.add(createMoment('b', 'c'));
  await expect.poll(() => settled).toEqual(['a', 'b', 'c']);
  const published = addMomentList.mock.calls.flatMap(([, moments]) => moments);
  // The second moment held 'b' and 'c', but only 'c' is handed over, although all three are
  // settled.
  expect(published.flatMap(({ medias }) => medias.map(({ path }) => path))).toEqual(['c']);
});
