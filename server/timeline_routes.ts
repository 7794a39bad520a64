import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getMember } from './caller';
import { showMoment } from './moment_cards';
import { Refusal, read, succeed } from './requests';

class PageRequest extends record({ method: text('method'), rank: text('rank') }) {}

/** A family's moments, page by page. Nothing is kept between two requests. */
export function addTimelineRoutes(api: FastifyInstance, album: Album) {
  const { families, moments, commands } = album;

  api.get('/1/vog/moment', async (request) => {
    const { family } = getMember(request, families);
    const { familyId } = family;
    const { method, rank } = read(PageRequest, request.query, 'method');
    const show = (below?: string) => ({
      items: moments
        .listPage(familyId, below)
        .map((moment) => showMoment(request, album, family, moment)),
      reco_id: randomUUID(),
      reco_time: Date.now(),
    });
    if (method === 'up') {
      // Where the phone's list ends. An empty one begins at the top.
      if (rank && !/^-?\d{1,19}$/.test(rank)) throw new Refusal(400, 'A rank is a whole number');
      return succeed(show(rank || undefined));
    }
    if (method !== 'down') throw new Refusal(400, 'A page lies "up" or "down"');
    const page = show();
    return succeed({
      ...page,
      remove_ids: commands.listDeleted(familyId),
      clean_cache: page.items.length === 0,
    });
  });
}
