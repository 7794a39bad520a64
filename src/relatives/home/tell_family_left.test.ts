/*
 * Checks that leaving a family empties the album only if it was the last one. The families are
 * loaded first, because tellFamilyLeft reads their ids from FamilyModel.
 */
import { expect, test, vi } from 'vitest';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { tellFamilyLeft } from './tell_family_left';

test.each([
  [['left'], 1],
  [['left', 'kept'], 0],
])('the album of a user with the families %j is emptied: %i', async (ids, count) => {
  const server = new TestServer();
  const data = ids.map((id) => ({ family_id: id }));
  server.answers['GET /1/vog/families'] = { code: 0, data };
  await FamilyModel.getFamilies({ force: true });
  const clean = vi.spyOn(momentNotifier, 'onCleanCache');
  // opensAlbum is set in both cases, which shows that it alone doesn't empty the album.
  tellFamilyLeft('left', { opensAlbum: true });
  expect(clean).toHaveBeenCalledTimes(count);
});
