/*
 * Checks the upload count of a member while a moment of two photos is published photo by photo.
 */
import { expect, test } from 'vitest';
import { openMoments, photo } from './test_moments';

test('the family sees how many photos and videos each member has published there', async () => {
  const { mama, family, join, create, finish, upload } = await openMoments();
  const oma = await join('13800000002', 'grandma');
  const card = await create(oma, 'a/1', [photo('a/2'), photo('a/3')]);
  const [first, second] = [await upload(oma, card, 'first'), await upload(oma, card, 'second')];
  const getCounts = async () => {
    const { data } = await mama.call('GET family/members', family);
    return data.members.map((member: { upload_file_cnt: number }) => member.upload_file_cnt);
  };
  // With one photo of two in place the moment is not whole, so it counts as 0; the second one
  // makes both count at once.
  await finish(oma, card, [{ index: 0, fid: first }]);
  expect(await getCounts()).toEqual([0, 0]);
  await finish(oma, card, [{ index: 1, fid: second }]);
  expect(await getCounts()).toEqual([0, 2]);
});
