/*
 * Shows the article page with a faked answer to its request and checks what the reader sees and
 * what the host is told. The helper open replaces fetch before the page is shown, since the page
 * sends its request on mounting.
 */
import { expect, test, vi } from 'vitest';
import { connectTestHost } from '../platform/test_host';
import { showTestPage } from '../toolkit/navigator/show_test_page';
import { ArticlePage } from './article_page';

/** Opens the page with that answer to its request. Gives what the host is told of. */
async function open(body: unknown, status = 200, params = {}) {
  // Builds a new Response per call, as a body can be read just once. A 204 must have a null body,
  // or the constructor throws.
  const request = vi.spyOn(window, 'fetch').mockImplementation(async () => {
    const headers = { 'Content-Type': 'application/json' };
    return new Response(status === 204 ? null : JSON.stringify(body), { status, headers });
  });
  const launch = vi.fn();
  connectTestHost().handle('zq.flarn.io/userTrack', (method, args) => {
    if (method === 'commitut') launch(args);
    return null;
  });
  const screen = await showTestPage(() => <ArticlePage {...params} />);
  return { ...screen, launch, request };
}

// Even a titled article fails when its status is 201.
test.each<[body: unknown, status?: number]>([
  [{ data: null }],
  [{ data: [] }],
  [{ data: { title: 5 } }],
  [null],
  [{ data: { title: '标题' } }, 201],
  [undefined, 204],
  [{}, 404],
])('the answer %j is no article, and the way back is there', async (body, status = 200) => {
  const { getByText, getByRole, launch } = await open(body, status);
  await expect.element(getByText('文章找不到了')).toBeVisible();
  await expect.element(getByRole('button', { name: '返回' })).toBeVisible();
  expect(launch).not.toHaveBeenCalled();
});

test('an article is asked for by its id as one part of the path, and told of once', async () => {
  const data = { id: '1', title: '标题', source_info: { name: '' } };
  const { getByText, getByRole, launch, request } = await open({ data }, 200, { id: '../a?b/c' });
  await expect.element(getByText('标题')).toBeVisible();
  // The id '../a?b/c' has to arrive as '..%2Fa%3Fb%2Fc': unescaped, its slashes and question mark
  // would change the path and start a query.
  expect(String(request.mock.calls[0]?.[0])).toMatch(/\/strema\/item\/..%2Fa%3Fb%2Fc$/);
  expect(getByRole('button', { name: '+ 关注' }).query()).toBeNull();
  await expect
    .poll(() => launch.mock.calls)
    .toMatchObject([[{ type: 'enter', params: { ev_ct: 'strema', is_flarn: '1' } }]]);
});
