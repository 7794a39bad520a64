/*
 * Checks in a browser how avatars and network images get from a stored address to an `img`. Before
 * each test a test host is connected whose handler fills in the `$ve$` mark and notes the address,
 * so `expandedUrls` tells how many loads have begun. The cache of pictures belongs to a module and
 * outlives a test, which is why a logout empties it each time.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import type { Messenger } from '../../platform/channels/messenger';
import { lifecycle } from '../../platform/lifecycle';
import { network } from '../../platform/network';
import { connectTestHost } from '../../platform/test_host';
import { VogAvatarUrlHelper } from './vog_avatar_url_helper';
import { VogCircleAvatar } from './vog_circle_avatar';
import { VogNetworkImage } from './vog_network_image';

let phone: Messenger;
let expandedUrls: string[];

beforeEach(async () => {
  expandedUrls = [];
  phone = connectTestHost();
  // An address with `&ve=$ve$` comes back with `&ve=1.0.0`; one without the mark comes back as it
  // was.
  phone.handle('jux_baseframework_plugin', (_, args) => {
    const { url } = args as { url: string };
    expandedUrls.push(url);
    return url.replace('$ve$', '1.0.0');
  });
  // Has to follow `connectTestHost`, as it calls through `phone`. That `logOut` is declared
  // further down does no harm: the hook runs only after the whole module has been evaluated.
  await logOut();
});

/** Nothing that an earlier test has loaded is left. */
const logOut = () => phone.call('zq_account_plugin', 'onAccountLogoutSuccess');

/** A picture that the tests' server gives, with what else its query says. */
function picture(color: string, query = '') {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9" fill="${color}"/></svg>`;
  // The plus sign is written as `%2B`, since a bare one in a query can be read as a space. The SVG
  // is encoded because its own quotes and spaces don't belong in a query.
  return `/test?type=image/svg%2Bxml&body=${encodeURIComponent(svg)}${query}`;
}

const box = { width: 40, height: 40, radius: 4 };

const getImage = ({ container }: { container: Element }) => container.querySelector('img');

test('an avatar replaces its placeholder once, and is there at once when it comes back', async () => {
  const avatar = <VogCircleAvatar size={48} url={picture('red', '&ve=$ve$')} imageSize={100} />;
  const image = getImage(await render(avatar));
  expect(image?.src).toContain('default_avatar');
  await expect.poll(() => image?.src).toMatch(/&ve=1\.0\.0&width=100&height=100&quality=60$/);

  await cleanup();
  const back = getImage(await render(avatar));
  // The second mount is served from the cache: the address is there in the first render, the
  // picture is already complete, and the host was asked only once for both mounts.
  expect(back?.src).toBe(image?.src);
  expect(back?.complete).toBe(true);
  expect(expandedUrls).toHaveLength(1);
});

test('only the picture asked for last shows, however late the others come', async () => {
  const view = await render(
    <VogCircleAvatar size={48} url={picture('red', '&head=60')} imageSize={100} />,
  );
  await view.rerender(<VogCircleAvatar size={48} url={picture('blue')} imageSize={100} />);
  await expect.poll(() => getImage(view)?.src).toContain('blue');
  // Leaves the held back red picture time to arrive as well. Without this wait the last check
  // would pass even if a late picture replaced the blue one.
  await new Promise((resolve) => setTimeout(resolve, 150));
  expect(getImage(view)?.src).toContain('blue');

  // An empty address gives the placeholder in the same render, so nothing is polled here.
  await view.rerender(<VogCircleAvatar size={48} url="" imageSize={100} />);
  expect(getImage(view)?.src).toContain('default_avatar');
});

test.each([
  [
    'the network is back',
    () => {
      network.change('none');
      network.change('wifi');
    },
  ],
  [
    'the app is back',
    () => {
      lifecycle.change('paused');
      lifecycle.change('resumed');
    },
  ],
  ['another view shows it', () => render(<VogNetworkImage url={picture('red')} {...box} />)],
])('what has failed to load is tried again once %s', async (_, comeBack) => {
  const log = vi.spyOn(console, 'info').mockReturnValue();
  // The address itself is found, but it leads to a 404: what fails is the loading of the picture,
  // not the question to the host.
  phone.handle('jux_baseframework_plugin', () => '/test?status=404');
  const view = await render(<VogNetworkImage url={picture('red')} {...box} />);
  // The log entry marks the failure. Without waiting for it, the missing `img` would prove
  // nothing, as it is missing during loading too.
  await expect.poll(() => log).toHaveBeenCalledOnce();
  expect(getImage(view)).toBeNull();

  // The host has to answer properly before `comeBack` runs, because that is what sets off the new
  // attempt.
  phone.handle('jux_baseframework_plugin', (_, args) => (args as { url: string }).url);
  await comeBack();
  await expect.poll(() => getImage(view)?.src).toContain('red');
});

test('pictures that were scrolled past hold up none of those on the screen', async () => {
  // As many as the browser loads at a time, and more.
  const slow = Array.from({ length: 10 }, (_, row) => picture('red', `&head=600000&row=${row}`));
  const view = await render(slow.map((url) => <VogNetworkImage key={url} url={url} {...box} />));
  await expect.poll(() => expandedUrls).toHaveLength(10);
  await new Promise((resolve) => setTimeout(resolve, 50));
  // Takes all ten waiting pictures off the screen at once. If their loads went on, the blue one
  // would have to queue behind them and the poll would time out.
  await view.rerender(<VogNetworkImage url={picture('blue')} {...box} />);
  await expect.poll(() => getImage(view)?.src).toContain('blue');
});

test('another account loads its pictures anew', async () => {
  const image = <VogNetworkImage url={picture('red')} {...box} />;
  const view = await render(image);
  await expect.poll(() => getImage(view)).not.toBeNull();
  await logOut();
  // The view that is already mounted keeps its picture after the logout; only a new mount has to
  // start from nothing.
  expect(getImage(view)).not.toBeNull();
  const anew = await render(image);
  expect(getImage(anew)).toBeNull();
  await expect.poll(() => getImage(anew)).not.toBeNull();
});

test('without an address nothing is asked for', async () => {
  await render([
    <VogNetworkImage key="image" {...box} />,
    <VogCircleAvatar key="avatar" size={40} imageSize={100} />,
  ]);
  // Gives a mistaken request time to reach the host before the list is checked.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(expandedUrls).toEqual([]);
});

// In the last row the `?` is at index 20, so the size is joined with `&`; the row before has none
// and gets a `?`. Without an address the result stays empty instead of being a bare query.
test.each([
  [undefined, ''],
  ['', ''],
  ['https://example.org/1.jpg', 'https://example.org/1.jpg?width=48&height=48&quality=60'],
  ['https://example.org/?id=1', 'https://example.org/?id=1&width=48&height=48&quality=60'],
])('the small form of %s', (url, small) => {
  expect(VogAvatarUrlHelper.resizeAvatarUrl(url, 48)).toBe(small);
});
