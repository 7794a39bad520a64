import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { connectTestHost } from '../../platform/test_host';
import { UserIcon } from './user_icon';

const avatar = { defaultAssetsAvatar: 'assets/avatar/mother.png', defaultAssetsPackage: 'people' };
const asset = '/packages/people/assets/avatar/mother.svg';
const badge = '/packages/feed_cards/assets/vip.svg';

test.each([
  ['an address that is still loading', { ...avatar, url: 'http://a.example/1' }, [badge]],
  ['no address', { ...avatar, url: '' }, [asset, badge]],
  ['something else than an address', { ...avatar, url: 'assets/1.png' }, [asset, badge]],
  ['nothing at all', {}, []],
])('shows %s', async (_, picture, sources) => {
  connectTestHost().handle('jux_baseframework_plugin', () => new Promise(() => {}));
  const { container } = await render(<UserIcon size={28} isVip {...picture} />);
  const images = [...container.querySelectorAll('img')];
  expect(images.map((image) => image.getAttribute('src'))).toEqual(sources);
});
