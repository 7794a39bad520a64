import type { FastifyInstance, FastifyRequest } from 'fastify';
import { MomentStatus } from '../src/moments/feed_item';
import { flag, integer, item, items, record, text, texts } from '../src/toolkit/record';
import type { Album } from './album';
import { getAccount, getMember } from './caller';
import { findMember, type Member } from './families';
import { addsNothing } from './leave_room';
import { showMoment } from './moment_cards';
import { getRevision, isThere, type Moment, mayChange } from './moments';
import { checkCount, checkId, checkNumber, Refusal, read, readList, succeed } from './requests';
import { getSharedUrl } from './shared_page';

class MediaRequest extends record({
  index: integer('index'),
  srcFileType: integer('src_file_type'),
  clientId: text('client_id'),
  fid: text('fid'),
  posterFid: text('poster_fid'),
  gone: flag('gone'),
}) {}

class ContentRequest extends record({
  text: text('text'),
  files: items('files', () => MediaRequest),
}) {}

class MomentRequest extends record({
  clientId: text('client_id'),
  momentTime: integer('moment_time'),
  content: item('content', () => ContentRequest),
  once: flag('once'),
}) {}

class MomentId extends record({ familyId: text('family_id'), momentId: text('moment_id') }) {}

class ChangeRequest extends record({ revision: text('revision') }) {}

/** The phone that asks: older ones tell it only when they take something back. */
class PhoneRequest extends record({
  phoneId: text('client_id'),
  /** With commas between them: its own and those of the phones whose data it has. */
  phoneIds: text('phone_ids'),
}) {}

class IdList extends record({ ids: texts('ids') }) {}

class CommandRequest extends record({ sincePos: text('_since_pos') }) {}

// As many as phones send at once, and little enough that nobody else has to wait long for it.
const maxMoments = 500;
const maxCards = 20;
const maxMedias = 500;
const maxPhones = 100;
const maxBytesAtOnce = 10e6;
const maxLetters = 100_000;

/** The years 1716 to 2223 in epoch milliseconds. A moment's rank has no room for more. */
const maxTime = 8e12;

/** The families' moments. Members see them, and all but friends publish some. */
export function addMomentRoutes(api: FastifyInstance, album: Album) {
  const { database, families, moments, commands } = album;

  api.post('/2/vog/moment/precreate/multi', { bodyLimit: 4e6 }, async (request) => {
    checkCount(request.body, maxMoments);
    const sent = readList(MomentRequest, request.body, 'clientId', 'momentTime').map(readContent);
    const isNamed = ({ clientId }: { clientId?: string }) => Boolean(clientId);
    if (!sent.every((moment) => isNamed(moment) && moment.medias.every(isNamed))) {
      throw new Refusal(400, 'What is new has a "client_id"');
    }
    // The answer tells each moment whole, also one that is known.
    if (new Set(sent.map(({ clientId }) => clientId)).size < sent.length) {
      throw new Refusal(400, 'No two moments have the same "client_id"');
    }
    return database.transaction(() => {
      const { family, me } = getCaller(request);
      if (me.roleType === 'friend') throw new Refusal(403, 'Only for relatives');
      const names = sent.flatMap(({ clientId, once }) => (once ? clientId : []));
      if (moments.hasWithdrawn(family.familyId, names)) {
        throw new Refusal(410, 'The phone has given this publication up');
      }
      const weigh = createScales();
      const created = sent.map((moment) => weigh(moments.create(family, me, moment)));
      return succeed(created.map((moment) => showMoment(album, family, moment)));
    });
  });

  api.patch('/2/vog/moment/finish', async (request) => {
    const { medias } = readContent(read(MomentRequest, request.body));
    return database.transaction(() => {
      const { family, me, moment } = getOwnMoment(request);
      const finished = isThere(moment) ? moments.finish(family, me, moment, medias) : moment;
      return succeed(showMoment(album, family, finished));
    });
  });

  api.patch('/1/vog/moment/edit', async (request) => {
    const content = readContent(read(MomentRequest, request.body));
    return database.transaction(() => {
      const { family, me, moment } = getOwnMoment(request);
      if (!isThere(moment)) throw new Refusal(410, 'The moment is deleted');
      checkRevision(request, moment);
      const edited = moments.edit(family, me, moment, content);
      return succeed(showMoment(album, family, edited));
    });
  });

  api.get('/1/vog/moment/detail', async (request) => {
    const { family, moment } = getMoment(request);
    return succeed(showMoment(album, family, moment));
  });

  api.post('/1/vog/moment/multi/get', addsNothing, async (request) => {
    const { uid } = getAccount(request);
    checkCount(request.body, maxCards);
    const sent = readList(MomentId, request.body, 'familyId', 'momentId');
    const wanted = new Map(sent.map(({ familyId }) => [familyId, families.get(familyId)]));
    const cards = sent.map(({ familyId, momentId }) => {
      const family = wanted.get(familyId);
      if (!family || !findMember(family, uid)) throw new Refusal(403, 'Only for members');
      // One that is unknown here doesn't keep the phone from the others.
      const moment = moments.find(familyId, momentId);
      return moment ? showMoment(album, family, moment) : null;
    });
    return succeed(cards);
  });

  api.post('/1/vog/moment/share', async (request) =>
    database.transaction(() => {
      const { moment } = getMoment(request);
      if (moment.status !== MomentStatus.complete)
        throw new Refusal(409, 'Only a moment with all its files is shared');
      return succeed({ moment_share_url: getSharedUrl(request, moments.share(moment)) });
    }),
  );

  api.delete('/1/vog/moment', async (request) => {
    database.transaction(() => {
      const { family, me } = getCaller(request);
      const { momentId } = read(MomentId, request.query, 'momentId');
      const moment = moments.find(family.familyId, momentId);
      // Whoever has missed the answer asks again.
      if (!isThere(moment)) return;
      checkRight(me, moment);
      checkRevision(request, moment);
      moments.delete(family, me, moment);
    });
    return succeed();
  });

  api.delete('/1/vog/moment/multi/del', async (request) => {
    const { phoneId, phoneIds = phoneId } = read(PhoneRequest, request.query, 'phoneId');
    const phones = phoneIds.split(',');
    checkCount(phones, maxPhones);
    checkCount(request.body, maxMoments);
    const sent = read(IdList, { ids: request.body }, 'ids');
    const ids = [...new Set(sent.ids.flatMap((id) => id ?? []))];
    for (const id of ids) checkId(id);
    return database.transaction(() => {
      const { family, me } = getCaller(request);
      const names: string[] = [];
      const weigh = createScales();
      const withdrawn = ids.flatMap((id) => {
        const known = moments.find(family.familyId, id);
        if (!known) names.push(id);
        const moment = known ?? moments.findByClientId(family.familyId, id);
        if (!isThere(moment)) return moment ?? [];
        weigh(moment);
        checkRight(me, moment);
        return moments.withdraw(family, me, moment, phones, !known);
      });
      moments.keepWithdrawn(family.familyId, names);
      return succeed(withdrawn.map((moment) => showMoment(album, family, moment)));
    });
  });

  api.get('/1/vog/moment/check', async (request) => {
    const { family } = getMember(request, families);
    return succeed({ recently_create_time: moments.getLastCreation(family.familyId) });
  });

  api.get('/1/vog/moment/command', async (request) => {
    const { family } = getMember(request, families);
    const { sincePos } = read(CommandRequest, request.query);
    return succeed(commands.list(family.familyId, checkNumber(sincePos)));
  });

  function getCaller(request: FastifyRequest) {
    const { family, me } = getMember(request, families);
    const { phoneId } = read(PhoneRequest, request.query);
    checkId(phoneId);
    return { family, me: { ...me, phoneId } };
  }

  function findMoment(familyId: string, momentId: string) {
    const moment = moments.find(familyId, momentId);
    if (!moment) throw new Refusal(404, 'There is no such moment');
    return moment;
  }

  function getMoment(request: FastifyRequest) {
    const { family, me } = getCaller(request);
    const { momentId } = read(MomentId, request.query, 'momentId');
    return { family, me, moment: findMoment(family.familyId, momentId) };
  }

  /** A moment that the caller may change. */
  function getOwnMoment(request: FastifyRequest) {
    const found = getMoment(request);
    checkRight(found.me, found.moment);
    return found;
  }
}

function checkRight(me: Member, moment: Moment) {
  if (!mayChange(me, moment)) throw new Refusal(403, 'Only for the author and for parents');
}

/** Whoever says what they have seen doesn't undo what others have changed since. */
function checkRevision({ query }: FastifyRequest, moment: Moment) {
  const { revision = getRevision(moment) } = read(ChangeRequest, query);
  if (revision !== getRevision(moment)) throw new Refusal(409, 'The moment has changed');
}

/** Refuses moments that are too much together. Each may be long, and have many comments. */
function createScales() {
  let bytes = 0;
  return (moment: Moment) => {
    bytes += Buffer.byteLength(JSON.stringify(moment));
    if (bytes > maxBytesAtOnce) throw new Refusal(413, 'The moments are too long for one answer');
    return moment;
  };
}

/** A moment as a phone sends it. A list that got lost on the way must not take photos along. */
function readContent<Sent extends MomentRequest>(sent: Sent) {
  const { clientId = '', momentTime = 0, content } = sent;
  const { text, files } = content ?? {};
  if (!files) throw new Refusal(400, '"files" is missing');
  const medias = files.map((file) => {
    if (!file) throw new Refusal(400, 'A photo or video is missing');
    return file;
  });
  for (const id of [clientId, ...medias.map((media) => media.clientId)]) checkId(id);
  const isTooMuch =
    medias.length > maxMedias || (text ?? '').length > maxLetters || Math.abs(momentTime) > maxTime;
  if (isTooMuch) throw new Refusal(400, 'No moment has so much');
  return { ...sent, text, medias };
}
