import { expect, test, vi } from 'vitest';
import type { NetworkState } from './host_api/phone_channel';
import { network } from './network';

test("the browser's word counts until the host has told its own", () => {
  const heard: NetworkState[] = [];
  network.subscribe((state) => heard.push(state));
  const onLine = vi.spyOn(navigator, 'onLine', 'get');
  const goOnline = (isOnline: boolean) => {
    onLine.mockReturnValue(isOnline);
    dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
  };

  onLine.mockReturnValue(true);
  network.followPage();
  goOnline(false);
  goOnline(true);
  network.change('none');
  goOnline(true);
  network.change('mobile');
  goOnline(false);
  expect(heard).toEqual(['none', 'wifi', 'none', 'mobile']);
});
