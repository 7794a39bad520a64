/*
 * Opens the contact page as a browser coming from another site would, and checks that the
 * configured text arrives with its angle brackets escaped as character references.
 */
import { expect, test } from 'vitest';
import { openAlbum } from './test_album';
import { served } from './vite_plugin.js';

test('everybody can read how to reach whoever runs the album, in their words', async () => {
  const { app } = await openAlbum({ VITE_CONTACT_TEXT: '电话 <010>' });
  const url = '/apps/LZgt2y4l/routes/6jlj_16w?zq_biz_str=S%3Acustom';
  const page = await app.inject({ url, headers: { 'sec-fetch-site': 'cross-site' } });
  expect(page.statusCode).toBe(200);
  expect(page.body).toContain('电话 &#60;010&#62;');
  expect(served.test(url)).toBe(true);
});
