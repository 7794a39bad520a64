import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { takeErrors } from '../../platform/test_errors';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import type { LoadPage } from './late_page';
import { Router } from './router';

test('a page whose code is missing shows up with its parameters once a retry has loaded it', async () => {
  const offline = new TypeError('Failed to fetch dynamically imported module');
  const load = vi.fn<LoadPage<{ name?: string }>>().mockRejectedValue(offline);
  const router = new Router();
  router.pageErrorView = ({ retry, isRetrying }) => (
    <button type="button" onClick={retry}>
      {isRetrying ? 'Loading' : 'Retry'}
    </button>
  );
  router.definePages('native', { '/flarn/page': load });
  await showTestPage(() => 'Home');
  router.push('/flarn/page?name=%E5%B0%8F%E7%A6%BE');

  const button = screen.getByRole('button', { name: 'Retry' });
  await expect.element(button).toBeVisible();
  expect(takeErrors()).toEqual([offline]);
  await button.click();
  await expect.poll(takeErrors).toEqual([offline]);

  let answer = (_: Awaited<ReturnType<typeof load>>) => {};
  load.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await button.click();
  await expect.element(screen.getByRole('button', { name: 'Loading' })).toBeVisible();
  answer(({ name }) => <h1>{name}</h1>);
  await expect.element(screen.getByRole('heading', { name: '小禾' })).toBeVisible();
});
