import { Owner } from './account';
import { choose } from './panel';
import { openPhone } from './phone';

export interface Card {
  readonly id: string;
  readonly status: number;
  readonly content: string;
  readonly publish_time: number;
  readonly thumbnails: readonly { index: number; src_file_type: number; client_id: string }[];
}

const father = { role_type: 'father', nickname: '爸爸' };

/** A mother and a father with one album. */
export async function createFamily(numbers: readonly [string, string]) {
  const [mother, dad] = await Promise.all([Owner.logIn(numbers[0]), Owner.logIn(numbers[1])]);
  const familyId = await mother.createFamily('小禾');
  await dad.join(familyId, await mother.inviteByLink(familyId, father), father);
  const getCards = (ids: readonly string[]) =>
    dad.post<Card[]>(
      'moment/multi/get',
      ids.map((moment_id) => ({ family_id: familyId, moment_id })),
    );
  return { mother, dad, familyId, getCards };
}

/** Opens the album of somebody who lets it have the phone's photos. */
export async function openAlbum(owner: Owner) {
  const { phone, app } = await openPhone(owner);
  await app.getByRole('tab', { name: '小禾' }).waitFor();
  await choose(phone, 'Photos', 'Allowed');
  await choose(phone, 'Notifications', 'Allowed');
  return { phone, app, page: app.locator('[data-opaque]').last() };
}
