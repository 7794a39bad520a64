import { expect, test } from 'vitest';
import { MediaUrlHelper } from './media_url_helper';

const { resize, mediumResize, checkLegal } = MediaUrlHelper;

test.each([
  [mediumResize('http://a/1'), 'http://a/1?&width=540&quality=100'],
  [mediumResize('http://a/1?b=2'), 'http://a/1?b=2&width=540&quality=100'],
  [
    resize('http://a/1', { width: 120, height: 120, quality: 60 }),
    'http://a/1?&width=120&height=120&quality=60',
  ],
  [resize('http://a/1', { width: 0 }), 'http://a/1?'],
  [resize('http://a/Default.PNG', { width: 9 }), 'http://a/Default.PNG'],
  [resize('http://a/my_default.png', { width: 9 }), 'http://a/my_default.png?&width=9'],
  [resize(undefined), undefined],
])('%s', (url, expected) => {
  expect(url).toBe(expected);
});

test.each([
  ['HTTPS://a/1.jpg', true],
  ['http://a/my_default.png', false],
  ['/storage/1.jpg', false],
  [undefined, false],
])('%s is a picture to show: %s', (url, isLegal) => {
  expect(checkLegal(url)).toBe(isLegal);
});
