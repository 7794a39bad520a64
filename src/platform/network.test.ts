import { expect, test, vi } from 'vitest';
import { type NetworkState, network } from './network';

test("the host's word counts, but no network is none", () => {
  const heard: NetworkState[] = [];
  network.listen((state) => heard.push(state));
  const onLine = vi.spyOn(navigator, 'onLine', 'get');
  const goOnline = (isOnline: boolean) => {
    onLine.mockReturnValue(isOnline);
    dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
  };

  network.followPage();
  network.change('mobile');
  goOnline(false);
  goOnline(true);
  network.change('none');
  goOnline(true);
  expect(heard).toEqual(['mobile', 'none', 'mobile', 'none']);
});
