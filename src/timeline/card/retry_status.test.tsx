import '../../ui/theme/tesk_theme';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { MomentManager } from '../../moments/engine/moment_manager';
import { MomentItem } from '../../moments/media/moment_item';
import { RetryStatus } from './retry_status';

test('a failed backup can be tried again on its card', async () => {
  const retry = vi.spyOn(MomentManager, 'retryMomentItem').mockReturnValue();
  const { container } = await render(<RetryStatus familyId="7" momentId="1" />);
  const end = (momentId: string, isSuccess: boolean) =>
    MomentManager.momentNotifier.onMomentUploadState(new MomentItem(0, momentId), isSuccess);
  end('2', false);
  expect(container.textContent).toBe('');
  end('1', false);
  await page.getByRole('button', { name: '备份失败，点击重试' }).click();
  await expect.poll(() => retry.mock.calls).toEqual([['7', '1']]);
  expect(container.textContent).toBe('重新备份中');
  end('1', true);
  await expect.poll(() => container.textContent).toBe('');
});
