/*
 * Sends requests and loads pictures from the test server, then reads what the recorder has put
 * into the shared data center. Nothing takes the data there, so the records add up in order
 * through the test.
 */
import { expect, test, vi } from 'vitest';
import { HttpClient } from '../../platform/http/http_client';
import { performanceDataCenter } from './performance_data_center';
import { RequestRecorder, RequestUploadData } from './request_recorder';

/** Waits until the browser has loaded the picture or failed to. */
function load(src: string) {
  const image = new Image();
  image.src = src;
  return image.decode().catch(() => {});
}

const getRequests = () =>
  performanceDataCenter
    .pull(RequestUploadData)
    .map(({ method, status, uri }) => `${method} ${status} ${uri.searchParams.get('name')}`);

test('failed pictures are recorded, and every answer to a client once', async () => {
  new RequestRecorder();
  const client = new HttpClient({ baseUrl: '/test', connectTimeout: 5000, receiveTimeout: 5000 });
  // The recorder skips browser entries that aren't a picture's, so this request counts once,
  // through the client's answer.
  await client.request('GET', '?status=404&name=request').catch(() => {});
  const svg = '<svg xmlns="http://www.w3.org/2000/svg"/>';
  await load(`/test?type=image/svg%2Bxml&body=${encodeURIComponent(svg)}&name=loaded`);
  await load('data:image/png,broken');
  await load('blob:broken');
  await load('/test?status=404&head=50&name=picture');
  // The browser reports its entries some time after the load, hence the polling.
  await expect.poll(() => getRequests()).toEqual(['GET 404 request', 'GET 404 picture']);
  const spent = performanceDataCenter.pull(RequestUploadData)[1]?.spent;
  expect(spent).toBeGreaterThanOrEqual(50);
  expect(spent).toBeLessThan(5000);

  // As on iOS, where only a header of the server tells the status.
  const entry = PerformanceResourceTiming.prototype;
  // Without a status from the browser, the recorder falls back on the server timing.
  vi.spyOn(entry, 'responseStatus', 'get').mockReturnValue(undefined as unknown as number);
  vi.spyOn(entry, 'serverTiming', 'get').mockImplementation(function (this: typeof entry) {
    const status = { name: 'status', description: '502', duration: 0, toJSON() {} };
    return this.name.endsWith('stored') ? [status] : [];
  });
  // Its status reads as 0, so it leaves no record. It loads first, so that a wrong record would
  // stand before the expected one.
  await load('/test?status=502&name=other');
  await load('/test?status=502&name=stored');
  await expect.poll(() => getRequests().slice(2)).toEqual(['GET 502 stored']);
});
