import { expect, test } from 'vitest';
import { openMoments, photo } from './test_moments';

test('what phones say of a file is checked before anything is kept', async () => {
  const { mama, family, create } = await openMoments();
  const { id } = await create(mama, 'a/1', [photo('a/2')]);
  const file = { space_id: family.family_id, parent_id: id, size: 9, content_type: 'image/png' };
  const announce = (more: object) =>
    mama.call('POST file/upload/pre', {}, { ...file, hash: 'a'.repeat(64), ...more });
  const wrong = [{ hash: '../a' }, { size: -1 }, { size: 1.5 }, { content_type: 'a'.repeat(1e5) }];
  for (const more of wrong) expect((await announce(more)).code, Object.keys(more)[0]).toBe(400);

  const { upload_id } = (await announce({})).data;
  for (const offset of ['-1', '0']) {
    expect((await mama.call('POST file/upload/auth', { upload_id, offset })).code).toBe(400);
  }
});
