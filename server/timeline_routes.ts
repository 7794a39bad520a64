/*
 * Answers a phone that reads a family's timeline: one route gives the page at the top or below a
 * rank, the other the old moments that the others published after a given number. A rank is a
 * place in the list, while a number tells how far publications have been seen; the phone sends
 * back what it was given. Both routes find the family and the member first and turn moments into
 * cards with showMoment. Banners from showNews come with a "down" page only.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { NoticePlace, NoticeType } from '../src/interactions/messages/message_center_base_item';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getMember } from './caller';
import type { Family, Member } from './families';
import { showMoment, showPicture } from './moment_cards';
import { checkNumber, Refusal, read, readSize, succeed } from './requests';

class PageRequest extends record({
  method: text('method'),
  rank: text('rank'),
  lastNumber: text('last_his_time'),
  invitationReminder: text('fetch_invite_remind'),
}) {}

/**
 * In spite of its name, since_rank is a publication number, the last_his_time of a banner. Only
 * rank is a place in the list.
 */
class HistoryRequest extends record({
  lastNumber: text('since_rank'),
  rank: text('rank'),
  size: text('size'),
}) {}

/** A family's moments, page by page. Nothing is kept between two requests. */
export function addTimelineRoutes(api: FastifyInstance, album: Album) {
  const { families, moments, commands } = album;

  api.get('/1/vog/moment', async (request) => {
    const { family, me } = getMember(request, families);
    const { familyId } = family;
    const sent = read(PageRequest, request.query, 'method');
    // Without below the page begins at the top. Each answer gets a new reco_id, even if its
    // moments are the same.
    const show = (below?: string) => ({
      items: moments.listPage(familyId, below).map((moment) => showMoment(album, family, moment)),
      reco_id: randomUUID(),
      reco_time: Date.now(),
    });
    // Where the phone's list ends. An empty one begins at the top.
    if (sent.method === 'up') return succeed(show(checkNumber(sent.rank) || undefined));
    if (sent.method !== 'down') throw new Refusal(400, 'A page lies "up" or "down"');
    // "down" gives the newest page, whatever rank is sent along. If even that is empty, the family
    // has no moments, and clean_cache is true.
    const page = show();
    return succeed({
      ...page,
      remove_ids: commands.listDeleted(familyId),
      clean_cache: page.items.length === 0,
      notices: showNews(family, me, sent),
    });
  });

  /** What the others have published long after its date. It lies too far down to be noticed. */
  api.get('/1/vog/moment/history', async (request) => {
    const { family, me } = getMember(request, families);
    const { lastNumber, rank, size } = read(HistoryRequest, request.query, 'size');
    // Without a number the search starts from '0' and so takes in old publications from the
    // beginning; without a rank it begins at the top.
    const found = moments.listEarlier(
      family.familyId,
      me.uid,
      checkNumber(lastNumber) || '0',
      readSize(size),
      checkNumber(rank) || undefined,
    );
    return succeed(found.map((moment) => showMoment(album, family, moment)));
  });

  /** The banners above the timeline. The pictures of the newest moments may still be on their way. */
  function showNews(
    { familyId, members }: Family,
    { uid }: Member,
    { lastNumber, invitationReminder }: PageRequest,
  ) {
    // A phone that sends no number yet gets no text, just the last number to count from. Once it
    // sends that back, the comparison below skips the count until something newer is published.
    const since = checkNumber(lastNumber);
    const last = moments.getLastNumber(familyId);
    const count = since && Number(since) < last ? moments.countEarlier(familyId, uid, since) : 0;
    // The picture is the first that showPicture finds among the ten newest. If none of them has
    // one, the url is undefined and the text stands alone.
    const newest = count > 0 ? moments.listEarlier(familyId, uid, since, 10) : [];
    const place = { pos_type: NoticePlace.timeline, pos_id: familyId };
    const earlier = {
      ...place,
      notice_type: NoticeType.earlierMoments,
      priority: 1000,
      body: {
        last_his_time: last,
        ...(count > 0 && {
          text: `家人发布了${count}条以前的记录`,
          image: { url: newest.map(showPicture).find(Boolean)?.url },
        }),
      },
    };
    // The reminder needs both a phone that asks for it with '1' and a family of one member; it
    // ends when somebody joins.
    const isAlone = invitationReminder === '1' && members.length === 1;
    return isAlone
      ? [earlier, { ...place, notice_type: NoticeType.inviteRelatives, priority: 900, body: {} }]
      : [earlier];
  }
}
