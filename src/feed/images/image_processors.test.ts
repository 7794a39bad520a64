/*
 * Checks the addresses that the image processors make: first the path steps of the main service,
 * then the choice between the services that a feed makes.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FeedImageProcessor } from './feed_image_processor';
import { ZQImageProcessor } from './zq_image_processor';

const size = { width: 100, height: 80 };

beforeEach(() => {
  vi.stubEnv('VITE_IMAGE_CDN_HOSTS', 'one.example two.example');
  vi.stubEnv('VITE_SECOND_IMAGE_CDN_HOSTS', 'second.example');
  // Only the main service counts in screen pixels: 100x80 becomes 300x240 there, but stays 100x80
  // in the second one's query.
  vi.stubGlobal('devicePixelRatio', 3);
  // Vitest runs the returned function after each test.
  return () => {
    vi.unstubAllEnvs();
    vi.unstubAllGlobals();
  };
});

test.each([
  [size, '/p/a.jpg;,,;6,,300x240,'],
  [{ ...size, quality: 80, format: 'webp' }, '/p/a.jpg;,80,webp;6,,300x240,'],
  [{ width: 100, crop: false }, '/p/a.jpg;,,;3,300x,'],
  [{ height: 50, crop: false, angle: 90 }, '/p/a.jpg;,,;3,x150,;7,90'],
  [{}, '/p/a.jpg;,,;6,,0x0,'],
  [{ crop: false, quality: 75 }, '/p/a.jpg;,75,'],
  [{ crop: false }, '/p/a.jpg'],
])('the main service does %j', (changes, path) => {
  // The host matches in capitals too and comes out in small letters. The steps go before the
  // query.
  expect(ZQImageProcessor.process('https://TWO.example/p/a.jpg?v=2', changes)).toBe(
    `https://two.example${path}?v=2`,
  );
});

// "not-one.example" merely ends like a known host and must stay untouched. A width already in the
// query is replaced in its place, not added twice.
test.each([
  ['', ''],
  ['https://not-one.example/a.jpg', 'https://not-one.example/a.jpg'],
  ['https://one.example/a.jpg', 'https://one.example/a.jpg'],
  ['https://second.example/a.jpg?v=2', 'https://second.example/a.jpg?v=2&width=100&height=80'],
  [
    'https://second.example/a.jpg?width=9&v=2',
    'https://second.example/a.jpg?width=100&v=2&height=80',
  ],
])('a feed finds %j at %j', (url, address) => {
  expect(FeedImageProcessor.process(url, size)).toBe(address);
});
