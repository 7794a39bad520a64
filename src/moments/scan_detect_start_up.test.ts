import { expect, onTestFinished, test, vi } from 'vitest';
import { ConfigManger } from '../feed/config_manger';
import { VogProxy } from '../shell/network/vog_proxy';
import { ScanDetectStartUp } from './scan_detect_start_up';

test("a developer's proxy gets the requests of feeds, whose steps see the real address", async () => {
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('{}'));
  VogProxy.proxyIp = '10.0.0.2';
  onTestFinished(() => {
    VogProxy.proxyIp = '';
  });
  ScanDetectStartUp.initMomentFeed();
  const options = { baseUrl: 'http://a', connectTimeout: 5000, receiveTimeout: 5000 };
  const seen: string[] = [];
  const client = ConfigManger.clientFactory?.(options, [
    { request: ({ baseUrl }) => void seen.push(baseUrl) },
  ]);
  await client?.request('GET', '/b');
  expect(seen).toEqual(['http://a']);
  expect(String(fetch.mock.calls[0]?.[0])).toContain('/proxy/10.0.0.2/http%3A%2F%2Fa/b');
});
