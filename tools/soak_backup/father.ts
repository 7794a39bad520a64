import { Owner } from '../../journeys/account';
import { Random } from '../../phone/gallery/random';

interface Card {
  readonly id: string;
  readonly publish_time: number;
  readonly thumbnails: readonly { readonly index: number }[];
}

export const fatherNumber = '13700000022';

const role = { role_type: 'father', nickname: '爸爸' };

/** The other parent of the families, who has no photos of his own. */
export class Father {
  private constructor(private readonly owner: Owner) {}

  /** Takes up an invitation to each family. */
  static async join(url: string, codes: ReadonlyMap<string, string>) {
    const owner = await Owner.logIn(fatherNumber, url);
    for (const [familyId, code] of codes) await owner.join(familyId, code, role);
    return new Father(owner);
  }

  /** Writes a text on one of the family's newest moments. */
  async write(familyId: string, random = new Random(0)) {
    const path = `/1/vog/moment?family_id=${familyId}&method=down`;
    const { items } = await this.owner.call<{ items: Card[] }>('GET', path);
    if (items.length === 0) return;
    const { id, publish_time: moment_time, thumbnails } = random.pick(items);
    const files = thumbnails.map(({ index }) => ({ index }));
    await this.owner.call('PATCH', `/1/vog/moment/edit?family_id=${familyId}&moment_id=${id}`, {
      moment_time,
      content: { text: '爸爸也在', files },
    });
  }
}
