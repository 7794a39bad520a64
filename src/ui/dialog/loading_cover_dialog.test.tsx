import { expect, test } from 'vitest';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { LoadingCoverDialog } from './loading_cover_dialog';
import { showZQDialog } from './show_zq_dialog';

test('neither a tap nor the back key closes the cover, only who has opened it', async () => {
  await showTestPage(() => 'Page');
  const cover = showZQDialog({ child: <LoadingCoverDialog /> });
  await expect.poll(() => cover.hasEntered).toBe(true);
  document.elementFromPoint(5, 5)?.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  await appNavigator.back();
  expect(cover.isOpen).toBe(true);
  cover.close();
  expect(appNavigator.top?.name).toBe('/');
});
