import { createHash } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { measureMedia } from './measure_media';
import { takePhoto } from './test_media';
import { openMoments } from './test_moments';
import { Turns } from './turns';

test('guests see the child whose family invites them, and hold up no uploads', async () => {
  const { app, mama, family } = await openMoments();
  const photo = await takePhoto();
  const sha1 = createHash('sha1').update(photo).digest('hex');
  const sent = await mama.call('POST avatar', { ...family, sha1 }, photo.toString('base64'));
  const role = { role_type: 'aunt', nickname: '姑姑' };
  const { data } = await mama.call('POST family/invitations/by_invite_code', family, role);

  const turns = vi.spyOn(Turns.prototype, 'take');
  const url = `${sent.data.avatar_url}?invite_code=${data.invitation.invite_id}&width=5`;
  expect(await app.inject(url)).toMatchObject({ statusCode: 200 });
  await measureMedia('', 'image/jpeg', mama.account.uid);
  // Each has had turns of its own.
  expect(new Set(turns.mock.contexts).size).toBe(2);
});
