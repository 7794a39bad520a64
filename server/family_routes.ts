/*
 * Registers the routes by which the app creates, shows, changes and deletes families. A request
 * first yields its account or member, then role and body are checked, and the family store makes
 * the change. Whatever changes a family runs in a database transaction, together with the check of
 * the caller's role. Several routes accept the repeat of a request whose answer was lost. Saving
 * the kids is the delicate part: it merges what one parent sends with what others have saved
 * meanwhile.
 */
import { createHash, randomUUID } from 'node:crypto';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { KidItem, KidStatus } from '../src/family/family_item';
import { MemberInfo, MemberItem } from '../src/family/member_item';
import { RoleType } from '../src/family/role_type';
import { integer, items, record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { addAvatar, getAvatarUrl } from './avatar_routes';
import { findFamily, getAccount, getMember } from './caller';
import { type Family, findMember, type Kid } from './families';
import { showFamily, showInvitation, showMembers } from './family_answers';
import { checkCount, checkName, Refusal, read, readList, succeed } from './requests';
import { findCreator, isParent, takeRole } from './roles';

/**
 * Nothing here is required when it is read; `toKid` refuses a kid without a name or birth date,
 * while a row that removes one needs no more than id and status.
 */
class KidRequest extends record(
  {
    bornedDate: integer('borned_date'),
    status: integer('status'), // a `KidStatus`
  },
  KidItem,
) {}

class CreationRequest extends record({
  roleType: text('role_type'),
  kids: items('kids', () => KidRequest),
}) {}

class AvatarRequest extends record({ kidId: text('kid_id'), sha1: text('sha1') }) {}

class MemberRequest extends record({ zqid: text('zqid') }) {}

const maxKids = 50;

/** So many families one account can create. */
const maxFamilies = 50;

/** What the kids call whoever creates their family. */
const creatorNames = new Map([
  ['mother', '妈妈'],
  ['father', '爸爸'],
]);

/** Families with their kids and members. All members see them, parents change them. */
export function addFamilyRoutes(api: FastifyInstance, album: Album) {
  const { accounts, database, families, files, moments } = album;

  api.get('/1/vog/families', async (request) => {
    const account = getAccount(request);
    try {
      // The app asks for them at every start.
      accounts.noteVisit(account);
    } catch (error) {
      // Also on a full disk people may look on.
      console.error(error);
    }
    const found = families.findByMember(account.uid);
    return succeed(found.map(({ family, me }) => showFamily(family, me)));
  });

  api.get('/1/vog/family', async (request) => {
    const { family, me } = getMember(request, families);
    return succeed(showFamily(family, me));
  });

  api.post('/1/vog/family/info', async (request) => {
    const account = getAccount(request);
    const { roleType, kids } = read(CreationRequest, request.body, 'roleType', 'kids');
    const nickname = creatorNames.get(roleType);
    if (!nickname) throw new Refusal(400, 'Only parents create a family');
    // `map` would hand its index to `toKid` as the kid's id, hence the arrow function.
    const checked = checkKids(kids.map((kid) => toKid(kid)));
    return database.transaction(() => {
      const family_id = families.create(account, { roleType, nickname }, checked);
      // The new family is counted too: the 51st one is refused here, and the thrown refusal has to
      // undo the creation with the transaction.
      checkCount(families.listCreated(account), maxFamilies, `最多创建${maxFamilies}个家庭`);
      return succeed({ family_id });
    });
  });

  api.get('/1/vog/family/remove', async (request) =>
    database.transaction(() => {
      const { family, me } = findFamily(request, families);
      // Whoever has missed the answer asks again.
      if (!family) return succeed();
      const creator = findCreator(family);
      // While the creator is a member, nobody else passes; with the creator gone, a parent does.
      // `creator` and `me` are compared as objects, so both must be entries of the same loaded
      // family.
      if (!me || !isParent(me) || (creator && creator !== me)) {
        throw new Refusal(403, 'Only for the creator, or for a parent once the creator has left');
      }
      families.delete(family);
      moments.deleteOfFamily(family.familyId);
      return succeed();
    }),
  );

  api.post('/1/vog/family/kids', async (request) =>
    database.transaction(() => {
      const family = getFamilyOfParent(request);
      const rows = readList(KidRequest, request.body);
      const named = new Set(rows.map(({ kidId }) => kidId));
      // What another parent has done since the app loaded the kids stays as it is.
      const others = new Map(family.kids.map((kid) => [kid.kidId, kid]));
      // Kids that the request names by id are left out, or a new kid could take the id of a saved
      // one that another row is about.
      const findSaved = createKidFinder(family.kids.filter(({ kidId }) => !named.has(kidId)));
      const kids: Kid[] = [];
      for (const sent of rows) {
        // Whoever has missed the answer sends a new kid again, still without its id.
        const kidId = sent.kidId || findSaved(sent);
        const known = others.get(kidId ?? '');
        // Takes the kid off the list of those to keep. An id that is not on it, say because
        // another parent has removed the kid or an earlier row has used it, drops the row instead
        // of reviving the kid.
        if (kidId && !others.delete(kidId)) continue;
        // Has to come after the deletion above: that is what removes the kid.
        if (sent.status === KidStatus.removed) continue;
        const avatar = findAvatar(family, sent.avatarUrl) ?? known?.avatar;
        kids.push({ ...toKid(sent, known?.kidId), avatar });
      }
      const { uid } = getAccount(request);
      // Say the family has A and B, and the rows are A renamed and a new C: the result is A, C, B.
      // The caller's waiting pictures are given up whether a kid got one or not; those of other
      // parents stay.
      families.changeKids(family, {
        kids: checkKids([...kids, ...others.values()]),
        newAvatars: family.newAvatars.filter((sent) => sent.uid !== uid),
      });
      return succeed();
    }),
  );

  // Base64 takes four characters for three bytes, so 10 MB of body carry a picture of about 7.5
  // MB.
  api.post('/1/vog/avatar', { bodyLimit: 10e6 }, async (request) =>
    database.transaction(() => {
      const family = getFamilyOfParent(request);
      const { familyId, kids, newAvatars } = family;
      const { kidId, sha1 } = read(AvatarRequest, request.query, 'sha1');
      const base64 = String(request.body);
      const digest = createHash('sha1').update(Buffer.from(base64, 'base64')).digest('hex');
      if (digest !== sha1) throw new Refusal(400, 'The picture has not arrived as it was sent');
      // Checked before the file is added, so no picture is stored for an unknown kid.
      if (kidId && !kids.some((kid) => kid.kidId === kidId)) {
        throw new Refusal(404, 'There is no such kid');
      }
      const avatar = addAvatar(files, base64, familyId);
      if (kidId) {
        const changed = kids.map((kid) => (kid.kidId === kidId ? { ...kid, avatar } : kid));
        families.changeKids(family, { kids: changed });
      } else {
        // A new kid gets it when the kids are saved.
        const { uid } = getAccount(request);
        // The uid tells whose picture it is, as a save of the kids clears just the waiting ones of
        // its sender.
        families.changeKids(family, { newAvatars: [...newAvatars, { uid, avatar }] });
      }
      return succeed({ avatar_url: getAvatarUrl(avatar) });
    }),
  );

  api.get('/1/vog/family/members', async (request) => {
    const { family, me } = getMember(request, families);
    const { familyId, members } = family;
    // Whoever sees an invitation can pass it on.
    const invitations = me.roleType === 'friend' ? [] : families.findInvitations(familyId);
    return succeed(
      MemberInfo.of({
        memberCount: members.length,
        members: showMembers(album, family, members),
        invitations: invitations.map(showInvitation),
      }),
    );
  });

  api.get('/1/vog/family/member', async (request) => {
    const { family, me } = getMember(request, families);
    const { zqid = me.uid } = read(MemberRequest, request.query);
    const member = findMember(family, zqid);
    if (!member) throw new Refusal(404, 'There is no such member');
    const [shown] = showMembers(album, family, [member]);
    return succeed(shown);
  });

  api.patch('/1/vog/family/member', async (request) =>
    database.transaction(() => {
      const { family, me } = getMember(request, families);
      const sent = read(MemberItem, request.body, 'id', 'roleType', 'nickname');
      const member = family.members.find(({ id }) => id === sent.id);
      if (!member) throw new Refusal(404, 'There is no such member');
      if (member !== me && !isParent(me)) throw new Refusal(403, 'Only for parents');
      const role = takeRole(family, sent, member);
      // From grandma to m_grandma passes, from grandma to mother does not. The refusals of
      // `takeRole` come first.
      if (RoleType.getRoleGroup(role.roleType) !== RoleType.getRoleGroup(member.roleType)) {
        throw new Refusal(400, 'A role changes only within its group', { code: 14007 });
      }
      families.changeRole(member, role);
      return succeed();
    }),
  );

  api.delete('/1/vog/family/members', async (request) =>
    database.transaction(() => {
      const family = getFamilyOfParent(request);
      const ids = readList(MemberItem, request.body, 'id').map(({ id }) => id);
      // Ids that match nobody are passed over, so a repeated removal succeeds.
      const removed = family.members.filter(({ id }) => ids.includes(id));
      const { uid } = getAccount(request);
      const creator = findCreator(family);
      // One such member among several refuses the whole request, and nobody is removed.
      if (removed.some((member) => member.uid === uid || member === creator)) {
        throw new Refusal(403, 'Nobody removes themselves or the creator', { code: 14008 });
      }
      families.expel(family, removed);
      return succeed();
    }),
  );

  api.delete('/1/vog/family/members/quit', async (request) =>
    database.transaction(() => {
      const { family, me } = findFamily(request, families);
      // Whoever has missed the answer asks again.
      if (!family || !me) return succeed();
      // A mother with just a grandfather beside her cannot leave; the grandfather can, as she
      // stays.
      const hasParent = family.members.some((member) => member !== me && isParent(member));
      if (!hasParent) throw new Refusal(403, 'The last parent stays, or removes the family');
      families.leave(family, [me]);
      return succeed();
    }),
  );

  /** The family that a request is to change. */
  function getFamilyOfParent(request: FastifyRequest) {
    const { family, me } = getMember(request, families);
    if (!isParent(me)) throw new Refusal(403, 'Only for parents');
    return family;
  }

  /**
   * Addresses of pictures come back from the app. Only the family's own are taken, and no photo of a
   * moment: it would be deleted with the next avatar.
   */
  function findAvatar({ familyId }: Family, url = '') {
    // The host does not matter, just the path: '/avatars/abc?x=1' gives 'abc'.
    const id = /\/avatars\/([\w-]+)/.exec(url)?.[1] ?? '';
    const file = files.get(id);
    return file?.family_id === familyId && !file.moment_id ? id : undefined;
  }
}

function toKid(sent: KidRequest | null, kidId: string = randomUUID()): Kid {
  const { nickname, gender, bornedDate } = sent ?? {};
  // A birth date of 0 is a date, so it is compared with undefined and not tested for truth.
  if (!nickname || bornedDate === undefined) {
    throw new Refusal(400, 'A kid has a name and a birth date');
  }
  checkName(nickname);
  checkName(gender);
  return { kidId, nickname, gender, bornedDate };
}

/** Finds a kid by what a new one is sent with, and each only once. */
function createKidFinder(kids: readonly Kid[]) {
  const describe = ({ nickname, bornedDate }: Partial<Kid>) => `${bornedDate} ${nickname}`;
  const found = new Map<string, string[]>();
  // From the last kid to the first, as `pop` takes from the end: of two 大米 with ids a and c, the
  // list is c, a, and the first one sent gets a again. A third finds the list empty and counts as
  // new.
  for (const kid of [...kids].reverse()) {
    const ids = found.get(describe(kid)) ?? [];
    ids.push(kid.kidId);
    found.set(describe(kid), ids);
  }
  return (sent: Partial<Kid>) => found.get(describe(sent))?.pop();
}

function checkKids(kids: Kid[]) {
  // Refuses both a creation without kids and a save that removes the last one.
  if (kids.length === 0) throw new Refusal(400, 'A family has a kid');
  checkCount(kids, maxKids, `宝贝最多${maxKids}个`);
  return kids;
}
