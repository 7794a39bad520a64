/*
 * Founds a family on a test server and plays the phones that use it. openMoments logs in the
 * mother, creates the family and returns helpers that share its family_id. A moment with files
 * takes three steps in order: create announces the medias and gives a card, upload sends a file
 * for that card and gives its fid, and finish ties fids to medias by index.
 */
import { createHash } from 'node:crypto';
import { openAlbum } from './test_album';

export type Phone = Awaited<ReturnType<Awaited<ReturnType<typeof openAlbum>>['openPhone']>>;

/** What the tests read of a card. */
interface Card {
  readonly id: string;
  readonly status: number;
  readonly rank: string;
  readonly revision: string;
  readonly thumbnails: { readonly index: number; readonly client_id: string }[];
}

/** A family of a mother, and what phones do with its moments. */
export async function openMoments(dataPath?: string) {
  const album = await openAlbum({}, dataPath);
  const mama = await album.openPhone('13800000001');
  const kids = [{ nickname: '小米', borned_date: 1_500_000_000_000 }];
  const { data } = await mama.call('POST family/info', {}, { role_type: 'mother', kids });
  const family = { family_id: data.family_id };

  async function join(phoneNumber: string, role_type: string) {
    const phone = await album.openPhone(phoneNumber);
    const role = { role_type, nickname: role_type };
    // The mother makes the invitation, but the new phone has to accept it with its own login. The
    // role serves as the nickname too.
    const { data } = await mama.call('POST family/invitations/by_invite_code', family, role);
    const { invite_id } = data.invitation;
    await phone.call('POST family/invitations/join', {}, [{ ...family, invite_id, ...role }]);
    return phone;
  }

  async function create(phone: Phone, client_id: string, files: object[] = [], more = {}) {
    // 1e12 lies in September 2001, so a moment is an old one unless the test passes its own
    // moment_time in more.
    const moment = { client_id, moment_time: 1e12, content: { files }, ...more };
    const answer = await phone.call('POST /2/vog/moment/precreate/multi', family, [moment]);
    return answer.data[0] as Card;
  }

  const at = ({ id }: Card) => ({ ...family, moment_id: id });
  const finish = (phone: Phone, card: Card, files: object[]) =>
    phone.call('PATCH /2/vog/moment/finish', at(card), { content: { files } });
  // A text or time that is left out is undefined and drops out of the JSON, so the request doesn't
  // mention it.
  const edit = (phone: Phone, card: Card, files: object[], text?: string, moment_time?: number) =>
    phone.call('PATCH moment/edit', at(card), { moment_time, content: { files, text } });
  const load = async (card: Card) => (await mama.call('GET moment/detail', at(card))).data;

  /** Uploads a file for a moment and gives its id. */
  async function upload(phone: Phone, card: Card, content: string | Buffer, type = 'image/png') {
    const hash = createHash('sha256').update(content).digest('hex');
    const place = { space_id: family.family_id, parent_id: card.id };
    const file = { ...place, hash, size: content.length, content_type: type };
    const { upload_id, fid } = (await phone.call('POST file/upload/pre', {}, file)).data;
    // A fid in the first answer means that no content has to be sent. Otherwise the whole file
    // follows as one piece from offset 0.
    if (fid) return fid as string;
    await phone.call('POST file/upload/auth', { upload_id, offset: '0' }, content);
    const answer = await phone.call('POST file/upload/finish', {}, { upload_id });
    return answer.data.fid as string;
  }

  /** Lets phones listen. What it gives ends their logins and tells what each has heard until then. */
  async function listen(...phones: Phone[]) {
    // These streams need a real port, as inject answers only when a response has ended.
    const url = await album.app.listen();
    const ends = phones.map(async ({ credentials: { ticket } }) => {
      // Kept whole: once its response is forgotten, Node ends a body.
      const stream = await fetch(`${url}/phone/push?ticket=${ticket}`);
      // The logout has to come first: text() resolves only when the server ends the stream. Just
      // the data lines that begin with a brace are parsed.
      return async () => {
        await album.post('/phone/logout', { ticket });
        const messages = (await stream.text()).match(/(?<=data: ){.+/g) ?? [];
        return messages.map((message) => JSON.parse(message));
      };
    });
    // fetch resolves once the response has begun, so the phones are connected before listen
    // returns and a test can go on to cause messages.
    const connected = await Promise.all(ends);
    return () => Promise.all(connected.map((end) => end()));
  }

  return { ...album, mama, family, join, create, at, finish, edit, load, upload, listen };
}

/** A new media as phones send it. */
export const photo = (client_id: string) => ({ index: 0, src_file_type: 1, client_id });
export const video = (client_id: string) => ({ index: 0, src_file_type: 3, client_id });

export const showMedias = ({ thumbnails }: Card) =>
  thumbnails.map(({ index, client_id }) => `${index}: ${client_id}`);
