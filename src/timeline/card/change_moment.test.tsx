/*
 * Checks in a browser how a published moment is deleted and how it opens in the editor. Both tests
 * work on one shared `moment` and start with a new `TestServer` and a shown page, on which the
 * dialog and the toasts are then looked for.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { MomentManager } from '../../moments/engine/moment_manager';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { ULog } from '../../shell/plugins/ulog';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { hearToast } from '../../ui/toast/hear_toast';
import { deleteMoment } from './delete_moment';
import { editMoment, momentEditor } from './edit_moment';

const moment = FeedItem.of({ id: 'm', familyId: 'f', status: MomentStatus.complete });
const toast = screen.getByRole('alert');

let server: TestServer;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(ULog, 'i').mockReturnValue();
  server = new TestServer();
  await showTestPage(() => 'Album');
});

afterEach(() => {
  // `momentEditor` is one object for the whole module, so an opener left in it would still be
  // there for the next test.
  momentEditor.open = undefined;
});

test.each([
  { code: 0, words: '记录删除成功' },
  { code: 1, words: '记录删除失败' },
])('a moment is deleted once the user agrees, answered with $code: $words', async (row) => {
  // The status is 200 in both rows, so the toast depends on the code alone.
  server.answers['DELETE /1/vog/moment'] = { status: 200, code: row.code };
  deleteMoment(moment);
  await expect.element(screen.getByText('确定删除此记录？')).toBeVisible();
  // Opening the dialog sends nothing; `deleteNow` runs from its confirm callback.
  expect(server.requests).toEqual([]);
  await hearToast(row.words, () => screen.getByRole('button', { name: '确定' }).click());
  expect(server.requests[0]?.query).toMatchObject({ family_id: 'f', moment_id: 'm' });
});

test('a moment opens in the editor once its backup is done', async () => {
  const family = FamilyItem.of({ familyId: 'f', groupType: 'parent' });
  const open = vi.fn();
  momentEditor.open = open;
  // While this gives true, `editMoment` returns right after the toast and never gets as far as the
  // opener.
  const isBackingUp = vi.spyOn(MomentManager, 'isExistInUploadQueue').mockReturnValue(true);
  await editMoment(moment, family);
  await expect.element(toast).toHaveTextContent('正在备份，暂不支持编辑');
  expect(open).not.toHaveBeenCalled();
  isBackingUp.mockReturnValue(false);
  await editMoment(moment, family);
  expect(open).toHaveBeenCalledWith(moment, family);
});
