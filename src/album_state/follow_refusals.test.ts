/*
 * Drives `followRefusals` with a test server that answers likes with 403, and checks which
 * families are left in `FamilyModel.lastFamilies`. `belongTo` sets what later loads will bring, so
 * it has to come before the call that sets off a load. The steps form one sequence: a refusal
 * remembered in an early step still counts in the later ones.
 */
import { expect, test, vi } from 'vitest';
import { FamilyModel } from '../family/family_model';
import { getFamilyIds } from '../family/get_families';
import { TestServer } from '../family/test_server';
import { CommentManager } from '../interactions/comments/comment_manager';
import { momentNotifier } from '../moments/engine/moment_notifier';
import { MomentItem } from '../moments/media/moment_item';
import { MomentQueueActiveState } from '../moments/queue/queue_state';
import { pageNavigatorObserver } from '../shell/router/page_navigator_observer';
import { appNavigator } from '../toolkit/navigator/app_navigator';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { followRefusals } from './follow_refusals';

test('whoever has been removed from a family loses it on the home page, and a member nothing', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  appNavigator.changes.subscribe((change) => pageNavigatorObserver.observe(change));
  followRefusals();
  const server = new TestServer();
  const belongTo = (...ids: string[]) => {
    const data = ids.map((id) => ({ family_id: id }));
    server.answers['GET /1/vog/families'] = { code: 0, data };
  };
  const refuse = () => Response.json({ code: 403 }, { status: 403 });
  server.answers['POST /1/vog/moment/interactions/like'] = refuse;
  server.answers['DELETE /1/vog/moment/interactions/like'] = refuse;
  const like = async (familyId: string, change: 'like' | 'unlike' = 'like') => {
    const moment = new MomentItem(1, 'a');
    moment.familyId = familyId;
    expect(await CommentManager[change](moment)).toBe(403);
  };
  const getIds = () => getFamilyIds(FamilyModel.lastFamilies);
  await showTestPage(() => 'Album');

  belongTo('a', 'b');
  await FamilyModel.getFamilies();
  const load = vi.spyOn(FamilyModel, 'getFamilies');
  // Three refusals make one load: the first still finds 'a' in the new list, the second is the
  // same call again, and 'unknown' wasn't in the last list, so nothing is loaded for it.
  for (const id of ['a', 'a', 'unknown']) await like(id);
  expect(load).toHaveBeenCalledOnce();

  belongTo('a');
  const editor = appNavigator.push({ name: '/editor', view: () => 'Editor' });
  // The editor covers the home page, so the load for 'b' waits until it has closed.
  await like('b');
  expect(load).toHaveBeenCalledOnce();
  editor.close();
  await expect.poll(getIds).toEqual(['a']);

  belongTo();
  // The refused like of 'a' is still remembered, and a second one would load nothing. With DELETE
  // it is another call.
  await like('a', 'unlike');
  await expect.poll(getIds).toEqual([]);

  belongTo('c', 'd');
  await FamilyModel.getFamilies();
  belongTo('d');
  // No request is refused here: the failed state of the backup is enough to load the list again.
  momentNotifier.onMomentQueueState('c', MomentQueueActiveState.waitFailConfirm);
  await expect.poll(getIds).toEqual(['d']);
});
