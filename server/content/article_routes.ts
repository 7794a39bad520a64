/*
 * Serves the sample article as JSON, its drawings as SVG, and accepts readers' reactions without
 * keeping them. The article's answer holds addresses that lead back to the drawings route. They
 * start with /content, so these routes have to be registered under that prefix.
 */
import type { FastifyInstance } from 'fastify';
import { record, text } from '../../src/toolkit/record';
import { getOrigin, Refusal, read } from '../requests';
import { drawings } from './drawings';
import { sampleArticle } from './sample_article';

class Reaction extends record({ targetId: text('target_id'), userId: text('user_id') }) {}

const reactions = ['like', 'unlike', 'dislike', 'undislike', 'follow', 'unfollow'];

/** The articles, of which there is one, and what readers think of them, which nobody asks for again. */
export function addArticleRoutes(app: FastifyInstance) {
  app.get<{ Params: { id: string } }>('/api/v1/strema/item/:id', (request) => {
    const { id, title, content, author } = sampleArticle;
    // Ids are compared as text: this one is beyond 2^53, where numbers lose their last digits.
    if (request.params.id !== id) throw new Refusal(404, 'The server has no such article');
    // Readers take only whole addresses.
    const getUrl = (name: string) => `${getOrigin(request)}/content/drawings/${name}.svg`;
    // The order has to stay that of the article's drawings, as its text refers to them by index.
    const thumbnails = sampleArticle.drawings.map((name) => {
      const { width, height } = drawings[name];
      return { url: getUrl(name), width, height };
    });
    const source_info = { name: author, image: getUrl('author') };
    return { data: { id, title, content, thumbnails, source_info } };
  });

  app.get<{ Params: { name: string } }>('/drawings/:name.svg', ({ params: { name } }, reply) => {
    // Searching the entries finds own keys only, so a name like constructor gives 404.
    const drawing = Object.entries(drawings).find(([known]) => known === name)?.[1];
    if (!drawing) throw new Refusal(404, 'The server has no such drawing');
    return reply.type('image/svg+xml').send(drawing.svg);
  });

  for (const reaction of reactions) {
    app.post(`/api/v2/interact/${reaction}`, ({ body }) => {
      // Called for its check alone; the result is dropped.
      read(Reaction, body, 'targetId', 'userId');
      return { data: true };
    });
  }
}
